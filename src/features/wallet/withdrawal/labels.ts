/*
 * Translates the channel and the status of a withdrawal into the texts shown for them.
 */
import { WithdrawStatus, WithdrawType } from '@/api/withdrawals'

const CHANNELS = new Map([
  [WithdrawType.Wechat, '微信提现'],
  [WithdrawType.Alipay, '支付宝提现'],
  [WithdrawType.OtherCard, '银行卡提现'],
])

const STATUSES = new Map([
  [WithdrawStatus.Pending, '待审核'],
  [WithdrawStatus.Agreed, '已同意'],
  [WithdrawStatus.Refused, '已拒绝'],
  [WithdrawStatus.Paid, '已打款'],
])

/**
 * A type without an entry gets the general "提现" instead of an empty label.
 */
export const getWithdrawTypeText = (type: WithdrawType) => CHANNELS.get(type) ?? '提现'
export const getStatusText = (status: WithdrawStatus) => STATUSES.get(status) ?? '未知状态'
