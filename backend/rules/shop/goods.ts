import type { ShopGoods } from '@/api/shop'
import { gifts, type Gift } from '../../content/gifts'
import { giftPicturesOf } from '../../media/pictures/gifts'
import { Refusal } from '../../refusal'
import { addSharedFields, state } from '../../state'

interface Stock {
  /** How many pieces have been ordered, by the gift's id. */
  giftsTaken: Record<number, number>
}

declare module '../../state' {
  interface State extends Stock {}
}

addSharedFields<Stock>(() => ({ giftsTaken: {} }))

const takenOf = ({ id }: Gift) => state.giftsTaken[id] ?? 0
export const stockOf = (gift: Gift) => gift.stock - takenOf(gift)

export function takeFromStock(gift: Gift, count: number) {
  state.giftsTaken[gift.id] = takenOf(gift) + count
}

export function giftOf(id: unknown) {
  const gift = gifts.find((known) => known.id === Number(id))
  if (!gift) throw new Refusal('商品不存在或已下架')
  return gift
}

/** Returns a gift as the app expects it, with full URLs of its pictures. `filesUrl` is the URL of their folder. */
export function goodsOf(gift: Gift, filesUrl: string): ShopGoods {
  const { covers, details } = giftPicturesOf(gift)
  const joined = (paths: string[]) => paths.map((path) => `${filesUrl}/${path}`).join(',')
  return {
    id: gift.id,
    title: gift.title,
    cover: joined(covers),
    subImage: joined(details),
    price: gift.price,
    exchangeNumber: gift.exchangedBefore + takenOf(gift),
    desc: gift.desc,
    isFine: 1,
  }
}

export const allGoods = (filesUrl: string) => gifts.map((gift) => goodsOf(gift, filesUrl))
