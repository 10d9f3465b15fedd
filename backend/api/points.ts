/*
 * Serves a parent's points log, withdrawals and transfers. All handlers but one pass the parent
 * through updateWallet and hand the wallet it returns to a rule function or to the log query;
 * receiving a transfer gives the parent itself to the rule. Log amounts are held in cents and
 * leave as yuan.
 */
import type { PointLogItem } from '@/api/points'
import type { PageQuery } from '@/api/records'
import type { PointWithdrawRequest } from '@/api/withdrawals'
import { EndpointGroup, paged } from '../endpointGroup'
import { updateWallet } from '../rules/wallet/updateWallet'
import { giftsOf, makeGift, receiveGift } from '../rules/wallet/gifts'
import { yuanOf } from '../rules/wallet/money'
import { askForWithdrawal, withdrawalsOf } from '../rules/wallet/withdrawals'

/** The wallet: its log, withdrawals and gifts. */
export const points = new EndpointGroup('/parent/points')

points.post<PageQuery>('/getPointsList', ({ parent, body }) => {
  // Earlier versions have saved entries of 0 cents.
  const changes = updateWallet(parent).moneyLog.filter(({ cents }) => cents)
  const log = changes.map(({ id, type, cents, time }): PointLogItem => ({ id, type, createTime: time, changePoint: yuanOf(cents) }))
  // reverse works in place, but on the array that map made, so moneyLog keeps its order. Reversing
  // before paging puts the entry added last on the first page.
  return paged(log.reverse(), body)
})

points.postOnce<PointWithdrawRequest>('/applyPointWithdraw', ({ parent, body }) => askForWithdrawal(updateWallet(parent), body))
points.get('/getPointWithdrawList', ({ parent, query }) => paged(withdrawalsOf(updateWallet(parent)), query))

points.postOnce('/createPointsTransfer', ({ parent, query }) => makeGift(updateWallet(parent), query.points, query.payPassword))
points.get('/getPointsTransfer', ({ parent, query }) => paged(giftsOf(updateWallet(parent)), query))
points.postOnce('/usedPointsTransfer', ({ parent, query }) => receiveGift(parent, query.code))
