import { PayOrderStatus } from '@/api/payments'
import { WithdrawType } from '@/api/withdrawals'
import type { Parent } from '../../state'
import { daysAgo } from '../ledger'
import { digestOf } from '../passwords'
import { addGift, GiftStatus } from './gifts'
import { setPayPassword } from './payPassword'
import { topUps } from './topUps'
import { addWithdrawal, REFUSED_CENTS, reviewWithdrawals } from './withdrawals'

const DEMO_PAY_PASSWORD = '123456'

/**
 * Adds top-ups, the latest of which can still be refunded, paid and refused withdrawals, and gifts: one that another parent
 * has redeemed, and one that is still open. With the rewards for invitations, the balance is 568.80 yuan.
 */
export function demoWallet(parent: Parent) {
  const topUp = (days: number, cents: number, status?: PayOrderStatus) =>
    topUps.addPast(parent, daysAgo(days), { title: '余额充值', cents, item: null, status })

  setPayPassword(parent, digestOf(DEMO_PAY_PASSWORD))
  parent.isWechatBound = true
  topUp(40, 450_00)
  addWithdrawal(parent, WithdrawType.BoundCard, 120_00, daysAgo(31))
  topUp(26, 40_00, PayOrderStatus.Expired)
  topUp(25, 400_00)
  addGift(parent, 100_00, daysAgo(20)).status = GiftStatus.Received
  addWithdrawal(parent, WithdrawType.Alipay, REFUSED_CENTS, daysAgo(17))
  addWithdrawal(parent, WithdrawType.Wechat, 80_00, daysAgo(10))
  addGift(parent, 100_00, daysAgo(4))
  topUp(2, 100_00)
  reviewWithdrawals(parent)
}
