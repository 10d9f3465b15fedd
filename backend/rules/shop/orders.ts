import dayjs from 'dayjs'
import type { CoinOrder } from '@/api/orders'
import type { CoinOrderRequest } from '@/api/shop'
import type { Gift } from '../../content/gifts'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'
import { grantCoins, timeOn, today } from '../ledger'
import { checkPayPassword } from '../wallet/payPassword'
import { checkConsignee, type Consignee } from './addresses'
import { giftOf, goodsOf, stockOf, takeFromStock } from './goods'

/* Orders of gifts, which are paid with coins. They are approved, shipped and completed by themselves as time passes. */

interface Exchange extends Consignee {
  id: number
  giftId: number
  count: number
  coins: number
  time: string
  /** The time at which the review ends, in milliseconds. */
  reviewedAt: number
  /** Why the order was rejected; missing if it wasn't. */
  rejection?: string
}

interface Exchanges {
  exchanges: Exchange[]
}

declare module '../../state' {
  interface Parent extends Exchanges {}
}

addParentFields<Exchanges>(() => ({ exchanges: [] }))

const REVIEW_MS = 15_000
/** Days after the review. */
const DAYS_UNTIL = { shipped: 1, completed: 4 }

/** Stores an order and takes its coins, without any checks. Demo data passes an earlier `day`. */
export function placeOrder(parent: Parent, gift: Gift, count: number, { name, phone, detailedAddress }: Consignee, day = today()) {
  const order: Exchange = {
    id: nextId(),
    giftId: gift.id,
    count,
    coins: gift.price * count,
    time: timeOn(day),
    reviewedAt: Date.now() + REVIEW_MS,
    name,
    phone,
    detailedAddress,
  }
  grantCoins(parent, -order.coins, `兑换扣除：${gift.title}`, day)
  parent.exchanges.push(order)
  return order
}

export function rejectOrder(parent: Parent, order: Exchange, reason: string, day = today()) {
  order.rejection = reason
  grantCoins(parent, order.coins, `兑换拒绝退回：${giftOf(order.giftId).title}`, day)
}

const piecesOrdered = ({ exchanges }: Parent, { id }: Gift) =>
  exchanges.filter(({ giftId, rejection }) => giftId === id && !rejection).reduce((sum, { count }) => sum + count, 0)

/** Orders a gift. Returns the order's id; a refusal changes nothing. */
export function exchange(parent: Parent, request: CoinOrderRequest) {
  checkPayPassword(parent, request.payPassword)
  const gift = giftOf(request.goodsId)
  const count = request.number
  if (!Number.isInteger(count) || count < 1) throw new Refusal('兑换数量不正确')
  checkConsignee(request)
  const stock = stockOf(gift)
  if (count > stock) throw new Refusal(stock ? `库存不足，仅剩 ${stock} 件` : '库存不足，商品已兑完')
  if (gift.limit && piecesOrdered(parent, gift) + count > gift.limit) throw new Refusal(`该商品每个家庭限兑 ${gift.limit} 件`)
  const missing = gift.price * count - parent.coins
  if (missing > 0) throw new Refusal(`学币不足，还差 ${missing} 学币`)

  takeFromStock(gift, count)
  return placeOrder(parent, gift, count, request).id
}

function progressOf({ reviewedAt, rejection }: Exchange) {
  if (rejection) return { status: 2, orderStatus: 0 }
  if (Date.now() < reviewedAt) return { status: 0, orderStatus: 0 }
  const days = dayjs().diff(reviewedAt, 'day')
  return { status: 1, orderStatus: days >= DAYS_UNTIL.completed ? 2 : days >= DAYS_UNTIL.shipped ? 1 : 0 }
}

/** Newest first. `filesUrl` is the URL of the folder with the gifts' pictures. */
export const coinOrdersOf = ({ exchanges }: Parent, filesUrl: string) =>
  exchanges.toReversed().map((order): CoinOrder => {
    const { title, cover } = goodsOf(giftOf(order.giftId), filesUrl)
    const progress = progressOf(order)
    return {
      id: order.id,
      orderSn: `XB${dayjs(order.time).format('YYYYMMDD')}${order.id}`,
      goodsName: title,
      cover: cover.split(',')[0]!,
      money: order.coins,
      points: 0,
      num: order.count,
      number: order.count,
      ...progress,
      trackingNumber: progress.orderStatus ? `LM${String(order.id).padStart(12, '7300')}` : '',
      createTime: order.time,
      payTime: order.time,
      payType: 0,
      name: order.name,
      phone: order.phone,
      detailedAddress: order.detailedAddress,
      reviewComments: order.rejection ?? '',
    }
  })
