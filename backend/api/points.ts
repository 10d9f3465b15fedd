import type { PointLogItem } from '@/api/points'
import type { PageQuery } from '@/api/records'
import type { PointWithdrawRequest } from '@/api/withdrawals'
import { Group, paged } from '../group'
import { catchUp } from '../rules/wallet/catchUp'
import { giftsOf, makeGift, receiveGift } from '../rules/wallet/gifts'
import { yuanOf } from '../rules/wallet/money'
import { askForWithdrawal, withdrawalsOf } from '../rules/wallet/withdrawals'

/** The wallet: its log, withdrawals and gifts. */
export const points = new Group('/parent/points')

points.post<PageQuery>('/getPointsList', ({ parent, body }) => {
  // What was saved long ago may hold entries that changed nothing.
  const changes = catchUp(parent).moneyLog.filter(({ cents }) => cents)
  const log = changes.map(({ id, type, cents, time }): PointLogItem => ({ id, type, createTime: time, changePoint: yuanOf(cents) }))
  return paged(log.reverse(), body)
})

points.once<PointWithdrawRequest>('/applyPointWithdraw', ({ parent, body }) => askForWithdrawal(catchUp(parent), body))
points.get('/getPointWithdrawList', ({ parent, query }) => paged(withdrawalsOf(catchUp(parent)), query))

points.once('/createPointsTransfer', ({ parent, query }) => makeGift(catchUp(parent), query.points, query.payPassword))
points.get('/getPointsTransfer', ({ parent, query }) => paged(giftsOf(catchUp(parent)), query))
points.once('/usedPointsTransfer', ({ parent, query }) => receiveGift(parent, query.code))
