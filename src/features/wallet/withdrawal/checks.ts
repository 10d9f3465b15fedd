import { WithdrawType, type Payee } from '@/api/withdrawals'
import type { UserProfile } from '@/store/account'

/* Checks a withdrawal before the pay password is asked for. Each function returns what is wrong, or undefined. */

export interface TypedAmount {
  typed: string
  /** The most that can be withdrawn, or 0 if unknown. */
  limit: number
}

function objectionToAmount({ typed, limit }: TypedAmount) {
  const amount = Number(typed)
  if (!Number.isFinite(amount) || amount <= 0) return '请输入正确的提现余额'
  if (limit && amount > limit) return '超出可提现余额'
}

/** Returns the bank card that the parent bound when they verified their real name. */
export const boundCardOf = (user: Partial<UserProfile>): Payee => ({
  withdrawType: WithdrawType.BoundCard,
  realName: user.verificationName ?? '',
  accountNo: String(user.bankCard ?? user.bankCardNo ?? '').replace(/\s/g, ''),
  bankName: String(user.bankName ?? '').trim(),
  branchBankCode: String(user.bankCode ?? user.branchBankCode ?? '').trim(),
  qrcodeImg: '',
})

export function objectionToCard({ realName, accountNo, bankName, branchBankCode }: Payee, amount: TypedAmount) {
  if (!realName || !accountNo || !bankName || !branchBankCode) return '请先在实名认证中绑定银行卡'
  return amount.typed ? objectionToAmount(amount) : '请输入提现余额'
}

/** Checks a withdrawal to a WeChat or Alipay account. */
export function objectionToAccount({ realName, accountNo, qrcodeImg }: Payee, amount: TypedAmount) {
  if (!realName || !accountNo || !amount.typed) return '请完整填写信息'
  return objectionToAmount(amount) ?? (qrcodeImg ? undefined : '请上传收款码')
}
