import { selectGoods, type ShopGoods } from '@/api/shop'
import { getOssImageUrl } from '@/http/hosts'
import { getStored, removeStored } from '@/phone/storage'
import { storeTappedRow } from '@/shared/navigation/tappedRow'

const HANDED_GOODS = 'SHOP_GOODS_DETAIL'
const DEFAULT_PICTURE = getOssImageUrl('/images/shop/goods-1.png')
const MOST_COVERS = 5

export const COIN_ICON = getOssImageUrl('/images/shop/icon.png')

/** The addresses of a text that joins them by ",". */
export const picturesOf = (joined: unknown) =>
  (typeof joined === 'string' ? joined : '')
    .split(',')
    .map((address) => address.trim())
    .filter(Boolean)

/** At least one; the first is the main picture. */
export function coversOf({ cover }: Pick<ShopGoods, 'cover'>) {
  const covers = picturesOf(cover).slice(0, MOST_COVERS)
  return covers.length ? covers : [DEFAULT_PICTURE]
}

/** The mall leaves it for the goods page. */
export const handOverGoods = (goods: ShopGoods) => storeTappedRow(HANDED_GOODS, goods)

/** What the mall has left, once. */
export function takeGoods(): ShopGoods | undefined {
  try {
    const text = getStored(HANDED_GOODS)
    if (typeof text !== 'string' || !text) return
    const goods = JSON.parse(text) as ShopGoods
    const whole = { ...goods, price: goods.price ?? 0, exchangeNumber: goods.exchangeNumber ?? 0 }
    removeStored(HANDED_GOODS)
    return whole
  } catch (error) {
    console.warn('解析商品参数失败', error)
  }
}

const SEARCH = { pages: 20, pageSize: 50 }

/** The server has no way to one record of goods, so the mall's list is searched. */
export async function findGoods(id: number) {
  for (let pageNum = 1; id && pageNum <= SEARCH.pages; pageNum++) {
    const { list, totalPage } = await selectGoods({ pageNum, pageSize: SEARCH.pageSize })
    const goods = list.find((listed) => listed.id === id)
    if (goods) return goods
    if (!list.length || pageNum >= totalPage) break
  }
}

/** In the place of goods that the mall no longer has. */
export const blankGoods = (id: number): ShopGoods => ({
  ...{ id, title: '商品', cover: '', subImage: '' },
  ...{ price: 0, exchangeNumber: 0, desc: '', isFine: 1 },
})
