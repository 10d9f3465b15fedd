import type { PaymentId, WxPayParams } from '@/api/payments'
import { fromJson, isRecord, type Fields } from '@/http/fields'

/* The payment provider answers an order in many forms. These read them. */

/** The record inside any wrapping of JSON text and `data` fields; null when there is none. */
export function parseYeePayOrderPayload(raw: unknown): Fields | null {
  if (typeof raw === 'string') return parseYeePayOrderPayload(fromJson(raw.trim()))
  return isRecord(raw) ? (parseYeePayOrderPayload(raw.data) ?? raw) : null
}

export function extractYeePayOrderId(payload: Fields | null) {
  const orderId = payload?.orderId ?? ''
  return orderId === '' ? null : (orderId as PaymentId)
}

export const isPaymentSuccessMessage = (message: unknown) => String(message ?? '').toUpperCase() === 'SUCCESS'

export function pickPayParams(payload: unknown): WxPayParams | null {
  if (!isRecord(payload)) return null
  const nested = payload.miniProgramPayRequest || payload.wxPayParams || payload.wxPay || payload.payInfo
  const fields = isRecord(nested) ? nested : payload
  const text = (name: string, otherName = name) => String(fields[name] ?? fields[otherName] ?? '')
  const required = {
    timeStamp: text('timeStamp', 'timestamp'),
    nonceStr: text('nonceStr', 'noncestr'),
    package: text('package', 'packageValue'),
    paySign: text('paySign', 'sign'),
  }
  if (!Object.values(required).every(Boolean)) return null
  const appId = text('appId', 'appid')
  return { ...(appId && { appId }), ...required, signType: text('signType') || 'RSA' }
}

/** The message may hold the parameters, as a record or as its JSON text. */
export const parseWxPayMessage = (message: unknown) => pickPayParams(parseYeePayOrderPayload(message))

export const pickPayUrl = ({ payUrl, h5Url, cashierUrl, url }: Fields) => String(payUrl || h5Url || cashierUrl || url || '')
