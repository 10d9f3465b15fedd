import { WithdrawStatus, WithdrawType, type Payee, type PointWithdrawRecord, type PointWithdrawRequest } from '@/api/withdrawals'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'
import { hasPassed, reviewTimeOf } from '../clock'
import { textOf } from '../fields'
import { timeOn, today } from '../ledger'
import { checkVerified } from '../real-name/applications'
import { centsOf, changeBalanceAt, MoneyReason, yuanOf } from './money'
import { checkPayPassword } from './payPassword'

/*
 * Withdrawals from the wallet. The money leaves the wallet as soon as the parent asks for it. Some seconds later the withdrawal is
 * approved, or it is refused and the money returned. An approved withdrawal is marked as paid after some more seconds.
 */

const MAX_PER_DAY = 10
/** A withdrawal of this amount is refused, so that a refusal can be tried out. */
export const REFUSED_CENTS = 44_00
const REFUSAL_REASON = '收款账户核验未通过，余额已退回'

interface Withdrawal {
  id: number
  type: WithdrawType
  cents: number
  status: WithdrawStatus
  createTime: string
}

interface Withdrawals {
  /** Oldest first. */
  withdrawals: Withdrawal[]
}

declare module '../../state' {
  interface Parent extends Withdrawals {}
}

addParentFields<Withdrawals>(() => ({ withdrawals: [] }))

/** Refuses a payee who is not the verified parent, and a card that is not the bound one. */
function checkPayee({ profile }: Parent, { withdrawType, realName, accountNo, qrcodeImg }: Payee) {
  if (withdrawType === WithdrawType.BoundCard) {
    if (!profile.bankCard || accountNo !== profile.bankCard) throw new Refusal('请先在实名认证中绑定银行卡')
  } else if (withdrawType === WithdrawType.Wechat || withdrawType === WithdrawType.Alipay) {
    if (!textOf(accountNo)) throw new Refusal('请填写收款账号')
    if (!textOf(qrcodeImg)) throw new Refusal('请上传收款码')
  } else {
    throw new Refusal('不支持该提现方式')
  }
  if (textOf(realName) !== profile.verificationName) throw new Refusal('收款人须与实名信息一致')
}

/** Demo data passes an earlier `day`. */
export function addWithdrawal(parent: Parent, type: WithdrawType, cents: number, day?: string) {
  const createTime = timeOn(day)
  changeBalanceAt(parent, -cents, MoneyReason.WithdrawalAsked, createTime)
  parent.withdrawals.push({ id: nextId(), type, cents, status: WithdrawStatus.Pending, createTime })
}

export function askForWithdrawal(parent: Parent, request: PointWithdrawRequest) {
  checkVerified(parent)
  checkPayPassword(parent, request.payPassword)
  checkPayee(parent, request)
  const cents = centsOf(request.amount)
  const madeToday = parent.withdrawals.filter(({ createTime }) => createTime.startsWith(today()))
  if (madeToday.length >= MAX_PER_DAY) throw new Refusal(`每日最多提现${MAX_PER_DAY}次`)
  addWithdrawal(parent, request.withdrawType, cents)
}

export function reviewWithdrawals(parent: Parent) {
  for (const withdrawal of parent.withdrawals) {
    const reviewTime = reviewTimeOf(withdrawal.createTime)
    const payTime = reviewTimeOf(reviewTime)
    if (withdrawal.status === WithdrawStatus.Pending && hasPassed(reviewTime)) {
      const isRefused = withdrawal.cents === REFUSED_CENTS
      withdrawal.status = isRefused ? WithdrawStatus.Refused : WithdrawStatus.Agreed
      if (isRefused) changeBalanceAt(parent, withdrawal.cents, MoneyReason.WithdrawalFailed, reviewTime)
    }
    if (withdrawal.status === WithdrawStatus.Agreed && hasPassed(payTime)) withdrawal.status = WithdrawStatus.Paid
  }
}

/** Newest first. */
export const withdrawalsOf = ({ withdrawals }: Parent) =>
  withdrawals.toReversed().map(({ id, type, cents, status, createTime }): PointWithdrawRecord => {
    const rejectReason = status === WithdrawStatus.Refused ? REFUSAL_REASON : ''
    return { id, withdrawType: type, amount: yuanOf(cents), status, createTime, rejectReason }
  })
