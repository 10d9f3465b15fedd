import type { PaymentId, WxPayParams } from '@/api/payments'
import { fromJson, isRecord, type Fields } from '@/http/fields'

/* Read the payment provider's answer to an order, which comes in many forms. */

/** Whether a value is an object, and not an array: an empty list in `data` must not replace the order. */
const isObject = (value: unknown): value is Fields => isRecord(value) && !Array.isArray(value)

/**
 * Returns the order's record, which may be wrapped in JSON text and `data` fields, or null if there is none. A record in JSON text is the
 * order itself: its `data` field does not replace it.
 */
export function parseYeePayOrderPayload(raw: unknown): Fields | null {
  if (typeof raw === 'string') {
    const content = fromJson(raw.trim())
    return isObject(content) ? content : parseYeePayOrderPayload(content)
  }
  return isObject(raw) ? (parseYeePayOrderPayload(raw.data) ?? raw) : null
}

/** Returns null if the answer has no id. */
export function extractYeePayOrderId(payload: Fields | null) {
  const orderId = payload?.orderId ?? ''
  return orderId === '' ? null : (orderId as PaymentId)
}

export const isPaymentSuccessMessage = (message: unknown) => String(message ?? '').toUpperCase() === 'SUCCESS'

/** Returns the parameters for a payment in WeChat, or null if a required one is missing. */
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

/** Returns the parameters for a payment in WeChat from a `message` that contains them as a record or as JSON text. */
export const parseWxPayMessage = (message: unknown) => pickPayParams(parseYeePayOrderPayload(message))

/** Returns the address of the web page where the order can be paid, or ''. */
export const pickPayUrl = ({ payUrl, h5Url, cashierUrl, url }: Fields) => String(payUrl || h5Url || cashierUrl || url || '')
