import { selectGoods, type ShopGoods } from '@/api/shop'
import { getOssImageUrl } from '@/http/hosts'
import { getStored, removeStored } from '@/phone/storage'
import { storeTappedRow } from '@/shared/navigation/tappedRow'

const TAPPED_GOODS_KEY = 'SHOP_GOODS_DETAIL'
const DEFAULT_PICTURE = getOssImageUrl('/images/shop/goods-1.png')
const MAX_COVERS = 5

export const COIN_ICON = getOssImageUrl('/images/shop/icon.png')

/** Returns the addresses in a text such as "a.png,b.png". */
export const picturesOf = (joined: unknown) =>
  (typeof joined === 'string' ? joined : '')
    .split(',')
    .map((address) => address.trim())
    .filter(Boolean)

/** Returns the cover pictures, or a default picture if there are none. The first one is the main picture. */
export function coversOf({ cover }: Pick<ShopGoods, 'cover'>) {
  const covers = picturesOf(cover).slice(0, MAX_COVERS)
  return covers.length ? covers : [DEFAULT_PICTURE]
}

/** Stores the goods that were tapped in the mall, for the goods page. */
export const handOverGoods = (goods: ShopGoods) => storeTappedRow(TAPPED_GOODS_KEY, goods)

/** Returns the goods that the mall has stored, and removes them from the storage. */
export function takeGoods(): ShopGoods | undefined {
  try {
    const text = getStored(TAPPED_GOODS_KEY)
    if (typeof text !== 'string' || !text) return
    const goods = JSON.parse(text) as ShopGoods
    const whole = { ...goods, price: goods.price ?? 0, exchangeNumber: goods.exchangeNumber ?? 0 }
    removeStored(TAPPED_GOODS_KEY)
    return whole
  } catch (error) {
    console.warn('解析商品参数失败', error)
  }
}

const SEARCH_PAGE_SIZE = 50
const MAX_SEARCH_PAGES = 20

/** Searches the mall's list for goods: the server has no request for a single record. */
export async function findGoods(id: number) {
  for (let pageNum = 1; id && pageNum <= MAX_SEARCH_PAGES; pageNum++) {
    const { list, totalPage } = await selectGoods({ pageNum, pageSize: SEARCH_PAGE_SIZE })
    const goods = list.find((listed) => Number(listed.id) === id)
    if (goods) return goods
    if (!list.length || pageNum >= totalPage) break
  }
}

/** Returns a placeholder for goods that the mall no longer has. */
export const blankGoods = (id: number): ShopGoods => ({
  ...{ id, title: '商品', cover: '', subImage: '' },
  ...{ price: 0, exchangeNumber: 0, desc: '', isFine: 1 },
})
