/*
 * Sells wallet balance as a type of order: the price in cents is also the amount credited on
 * delivery and taken back for a refund.
 */
import { PaymentMethod, PayOrderType, type TopUpRequest } from '@/api/payments'
import { Refusal } from '../../refusal'
import { checkVerified } from '../real-name/applications'
import { centsOf, changeBalance, MoneyReason, yuanOf } from './money'
import { registerSeller } from './payments'

const MAX_CENTS = 10_000_00

export const topUps = registerSeller<TopUpRequest, null>(PayOrderType.TopUp, {
  offer(parent, { orderAmount, payment }) {
    const cents = centsOf(orderAmount)
    checkVerified(parent)
    if (payment !== PaymentMethod.Wechat) throw new Refusal('充值只能使用微信支付')
    if (cents > MAX_CENTS) throw new Refusal(`单次充值最多${yuanOf(MAX_CENTS)}元`)
    return { title: '余额充值', cents, item: null }
  },
  deliver: (parent, { cents }, day) => changeBalance(parent, cents, MoneyReason.TopUp, day),
  // Runs when the refund is requested. `walletCents` is 0 for a top-up, so completing the refund
  // credits nothing.
  takeBack: (parent, { cents }) => changeBalance(parent, -cents, MoneyReason.Refund),
})
