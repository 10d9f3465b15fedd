import { WithdrawType, type Payee } from '@/api/withdrawals'
import type { UserProfile } from '@/store/account'

/* What a withdrawal needs before the pay password is asked for. Each check gives its objection, or nothing. */

/** The amount as typed, and the most that may be withdrawn; 0 where that is not known. */
export interface Sum {
  typed: string
  limit: number
}

function objectionToSum({ typed, limit }: Sum) {
  const amount = Number(typed)
  if (!Number.isFinite(amount) || amount <= 0) return '请输入正确的提现余额'
  if (limit && amount > limit) return '超出可提现余额'
}

/** The card that was bound with the real name. */
export const boundCardOf = (user: Partial<UserProfile>): Payee => ({
  withdrawType: WithdrawType.BoundCard,
  realName: user.verificationName ?? '',
  accountNo: String(user.bankCard ?? user.bankCardNo ?? '').replace(/\s/g, ''),
  bankName: String(user.bankName ?? '').trim(),
  branchBankCode: String(user.bankCode ?? user.branchBankCode ?? '').trim(),
  qrcodeImg: '',
})

export function objectionToCard({ realName, accountNo, bankName, branchBankCode }: Payee, sum: Sum) {
  if (!realName || !accountNo || !bankName || !branchBankCode) return '请先在实名认证中绑定银行卡'
  return sum.typed ? objectionToSum(sum) : '请输入提现余额'
}

/** For WeChat and Alipay. */
export function objectionToAccount({ realName, accountNo, qrcodeImg }: Payee, sum: Sum) {
  if (!realName || !accountNo || !sum.typed) return '请完整填写信息'
  return objectionToSum(sum) ?? (qrcodeImg ? undefined : '请上传收款码')
}
