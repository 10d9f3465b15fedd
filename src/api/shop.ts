import { httpGet, httpPost } from '@/http/http'
import { errand } from './errand'
import type { Paged, PageQuery } from './records'

/* Coins, and the gifts that they buy. */

export interface ShopGoods {
  id: number
  title: string
  /** Addresses joined by ","; the first is the main picture. */
  cover: string
  /** Detail pictures, joined by ",". */
  subImage: string
  /** Price of one piece in coins. */
  price: number
  /** Pieces exchanged so far. */
  exchangeNumber: number
  desc: string
  isFine: number
}

export interface CoinOrderRequest {
  goodsId: number
  number: number
  /** MD5 digest. */
  payPassword: string
  name: string
  phone: string
  detailedAddress: string
}

export interface CoinLedgerEntry {
  id: number
  /** What the coins were earned or spent for. */
  source: number
  remark?: string
  /** Negative if coins were spent. */
  addIntegral: number
  createTime: string
}

export const selectGoods = ({ goodsType, isFine, pageNum, pageSize }: { goodsType?: number | null; isFine?: number } & PageQuery) =>
  httpPost<Paged<ShopGoods>>('/parent/goods/selectGoods', { goodsType: goodsType ?? null, isFine: isFine ?? 1, pageNum, pageSize })

/** Shows no message on a refusal: the shop's page does. */
export const createOrder = errand<CoinOrderRequest>('/parent/goods/createOrder', {
  kind: 'purchase',
  payPasswordField: 'payPassword',
  hideErrorToast: true,
  hideBizErrorToast: true,
})

export const getIntegralList = (params: PageQuery) => httpGet<Paged<CoinLedgerEntry>>('/parent/getIntegralList', params)
