import { PaymentMethod } from '@/api/payments'
import { amountOf, roundToCents } from '@/shared/payment/money'

/* WeChat can always pay. Whether the balance can, alone or with WeChat, depends on it and on the total only. */

export const canUseWalletPay = (balance: unknown, total: unknown) => amountOf(total) > 0 && amountOf(balance) >= amountOf(total)

const canSelectComboPay = (balance: unknown, total: unknown) => amountOf(balance) > 0 && amountOf(balance) < amountOf(total)

/** Who pays what of a combined payment; null when there can be none. */
export function calcComboPayAmount(balance: unknown, _unitPrice: unknown, total: unknown) {
  if (!canSelectComboPay(balance, total)) return null
  return { balancePay: roundToCents(balance), wechatPay: roundToCents(amountOf(total) - amountOf(balance)) }
}

export function resolveDefaultPaymentMethod(balance: unknown, _unitPrice: unknown, total: unknown) {
  if (canUseWalletPay(balance, total)) return PaymentMethod.Wallet
  return canSelectComboPay(balance, total) ? PaymentMethod.Combined : PaymentMethod.Wechat
}
