import { PaymentMethod } from '@/api/payments'
import { amountOf, roundToCents } from '@/shared/payment/money'

/*
 * The wallet can pay if its balance covers the total. If it covers only a part, wallet and WeChat can pay together. WeChat alone can
 * always pay. Only the total matters: parameters for the unit price are ignored.
 */

export const canUseWalletPay = (balance: unknown, total: unknown) => amountOf(total) > 0 && amountOf(balance) >= amountOf(total)

const canSelectComboPay = (balance: unknown, total: unknown) => amountOf(balance) > 0 && amountOf(balance) < amountOf(total)

/** Returns how much the wallet and WeChat pay in a combined payment, or null if there can be none. */
export function calcComboPayAmount(balance: unknown, _unitPrice: unknown, total: unknown) {
  if (!canSelectComboPay(balance, total)) return null
  return { balancePay: roundToCents(balance), wechatPay: roundToCents(amountOf(total) - amountOf(balance)) }
}

export function resolveDefaultPaymentMethod(balance: unknown, _unitPrice: unknown, total: unknown) {
  if (canUseWalletPay(balance, total)) return PaymentMethod.Wallet
  return canSelectComboPay(balance, total) ? PaymentMethod.Combined : PaymentMethod.Wechat
}
