import { PaymentMethod, PayOrderType, type TopUpRequest } from '@/api/payments'
import { Refusal } from '../../refusal'
import { bookMoney, centsOf, MoneyReason, yuanOf } from './money'
import { sell } from './payments'

const MOST_CENTS = 10_000_00

export const topUps = sell<TopUpRequest, null>(PayOrderType.TopUp, {
  offer(parent, { orderAmount, payment }) {
    const cents = centsOf(orderAmount)
    if (parent.profile.verification !== 1) throw new Refusal('请先完成实名认证')
    if (payment !== PaymentMethod.Wechat) throw new Refusal('充值只能使用微信支付')
    if (cents > MOST_CENTS) throw new Refusal(`单次充值最多${yuanOf(MOST_CENTS)}元`)
    return { title: '余额充值', cents, item: null }
  },
  deliver: (parent, { cents }, day) => bookMoney(parent, cents, MoneyReason.TopUp, day),
  takeBack: (parent, { cents }) => bookMoney(parent, -cents, MoneyReason.Refund),
})
