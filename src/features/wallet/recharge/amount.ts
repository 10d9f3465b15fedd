import { amountOf, roundToCents } from '@/shared/payment/money'

/* The amount of a top-up, in yuan. */

export const MIN_AMOUNT = 0.01
export const MAX_AMOUNT = 10000

/** Removes everything but digits, one decimal point and two decimals. */
export function sanitizeAmountInput(typed: string) {
  const [whole = '', ...fractions] = typed.replace(/[^\d.]/g, '').split('.')
  return fractions.length ? `${whole}.${fractions.join('').slice(0, 2)}` : whole
}

export const formatAmountOnBlur = (text: string) => (amountOf(text) > 0 ? String(Math.min(roundToCents(text), MAX_AMOUNT)) : '')

/** Returns why the wallet can't be topped up by the amount, or undefined if it can. */
export function objectionToTopUp(amount: number) {
  if (amount < MIN_AMOUNT) return `充值金额不能低于${MIN_AMOUNT}元`
  if (amount > MAX_AMOUNT) return `单次充值最多${MAX_AMOUNT}元`
}
