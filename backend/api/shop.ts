/*
 * Maps the requests of the coin shop to the ledger and shop rules. Lists go through `paged`, and
 * goods and orders receive the address of the files so that the rules can build picture links.
 * Placing an order is registered with `postOnce`; the other endpoints just read.
 */
import type { Context } from 'hono'
import type { CoinOrderQuery } from '@/api/orders'
import type { PageQuery } from '@/api/records'
import type { CoinOrderRequest } from '@/api/shop'
import { EndpointGroup, paged } from '../endpointGroup'
import { Refusal } from '../refusal'
import { coinChangesOf } from '../rules/coinSources'
import { allGoods } from '../rules/shop/goods'
import { coinOrdersOf, exchange } from '../rules/shop/orders'

/** The coin shop: the parent's coins, the goods, and the orders. */
export const shop = new EndpointGroup('/parent')

/**
 * The leading slash replaces the path and query of the request, so just its origin is kept.
 */
const filesUrlOf = ({ req }: Context) => new URL('/files', req.url).href

shop.get('/getIntegralList', ({ parent, query }) => paged(coinChangesOf(parent), query))

shop.guest.post<PageQuery>('/goods/selectGoods', ({ body, context }) => paged(allGoods(filesUrlOf(context)), body))

shop.postOnce<CoinOrderRequest>('/goods/createOrder', ({ parent, body }) => exchange(parent, body))

shop.post<CoinOrderQuery>('/goods/selectGoodsOrders', ({ parent, body, context }) => {
  // A missing or empty list means no filter, so orders in every state are returned.
  const statuses = Array.isArray(body.statusList) ? body.statusList.map(Number) : []
  const orders = coinOrdersOf(parent, filesUrlOf(context)).filter(({ status }) => !statuses.length || statuses.includes(status))
  return paged(orders, body)
})

shop.get('/goods/selectGoodsOrderById', ({ parent, query, context }) => {
  // Searches the parent's own orders, so another parent's id is refused like an unknown one.
  const order = coinOrdersOf(parent, filesUrlOf(context)).find(({ id }) => id === Number(query.id))
  if (!order) throw new Refusal('订单不存在')
  return order
})
