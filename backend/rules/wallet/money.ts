import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'
import { timeOn } from '../ledger'

/* The wallet, in whole cents. The balance is not stored: it is the sum of the log, so the two can't disagree. */

/** Why the balance changed. The app has a text for each of these numbers. */
export enum MoneyReason {
  Reward = 1,
  Adjustment = 5,
  WithdrawalAsked = 7,
  GiftMade = 12,
  GiftReceived = 13,
  WithdrawalFailed = 15,
  TopUp = 16,
  Refund = 17,
  CombinedPayment = 18,
  WalletPayment = 19,
}

interface MoneyEntry {
  id: number
  type: MoneyReason
  /** Negative when money left the wallet. */
  cents: number
  time: string
}

interface Wallet {
  /** Oldest first. Only `changeBalanceAt` may add entries. */
  moneyLog: MoneyEntry[]
}

declare module '../../state' {
  interface Parent extends Wallet {}
}

addParentFields<Wallet>(() => ({ moneyLog: [] }))

export const balanceOf = ({ moneyLog }: Parent) => moneyLog.reduce((sum, { cents }) => sum + cents, 0)

export const yuanOf = (cents: number) => cents / 100

/** Converts the yuan of a request, 12.5 or "12.50", to cents. Refuses anything but a positive amount. */
export function centsOf(yuan: unknown) {
  const text = typeof yuan === 'number' || typeof yuan === 'string' ? String(yuan).trim() : ''
  if (/^\d*\.\d{3,}$/.test(text)) throw new Refusal('金额最多保留两位小数')
  const cents = /^\d{0,9}(\.\d*)?$/.test(text) ? Math.round(Number(text) * 100) : 0
  if (!cents) throw new Refusal('请输入正确的金额')
  return cents
}

export function checkBalance(parent: Parent, cents: number) {
  if (cents > balanceOf(parent)) throw new Refusal('余额不足')
}

/** Adds an entry to the log. Negative `cents` are taken from the balance, and refused if it is too low. */
export function changeBalanceAt(parent: Parent, cents: number, type: MoneyReason, time: string) {
  if (!Number.isSafeInteger(cents)) throw new Error(`${cents} is no whole number of cents`)
  checkBalance(parent, -cents)
  parent.moneyLog.push({ id: nextId(), type, cents, time })
  parent.moneyLog.sort((one, other) => one.time.localeCompare(other.time))
}

/** Changes the balance now. Demo data passes an earlier `day`. */
export const changeBalance = (parent: Parent, cents: number, type: MoneyReason, day?: string) =>
  changeBalanceAt(parent, cents, type, timeOn(day))
