import type { Context } from 'hono'
import type { CoinOrderQuery } from '@/api/orders'
import type { PageQuery } from '@/api/records'
import type { CoinOrderRequest } from '@/api/shop'
import { Group, paged } from '../group'
import { Refusal } from '../refusal'
import { coinChangesOf } from '../rules/coinSources'
import { allGoods } from '../rules/shop/goods'
import { coinOrdersOf, exchange } from '../rules/shop/orders'

/** Coins, the gifts that they buy, and the orders of those. */
export const shop = new Group('/parent')

const filesOf = ({ req }: Context) => new URL('/files', req.url).href

shop.get('/getIntegralList', ({ parent, query }) => paged(coinChangesOf(parent), query))

shop.guest.post<PageQuery>('/goods/selectGoods', ({ body, context }) => paged(allGoods(filesOf(context)), body))

shop.once<CoinOrderRequest>('/goods/createOrder', ({ parent, body }) => exchange(parent, body))

shop.post<CoinOrderQuery>('/goods/selectGoodsOrders', ({ parent, body, context }) => {
  const wanted = Array.isArray(body.statusList) ? body.statusList.map(Number) : []
  const orders = coinOrdersOf(parent, filesOf(context)).filter(({ status }) => !wanted.length || wanted.includes(status))
  return paged(orders, body)
})

shop.get('/goods/selectGoodsOrderById', ({ parent, query, context }) => {
  const order = coinOrdersOf(parent, filesOf(context)).find(({ id }) => id === Number(query.id))
  if (!order) throw new Refusal('订单不存在')
  return order
})
