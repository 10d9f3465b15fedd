import type { WxPayParams } from '@/api/payments'
import { isCancelled } from '@/http/fields'
import { copyText } from '@/phone/clipboard'
import { modal } from '@/phone/screen'
import { payByWechat } from '@/phone/wechat'
import {
  extractYeePayOrderId,
  isPaymentSuccessMessage,
  parseWxPayMessage,
  parseYeePayOrderPayload,
  pickPayParams,
  pickPayUrl,
} from './orderAnswer'

async function requestWxPayment({ timeStamp, nonceStr, package: prepay, signType, paySign }: WxPayParams) {
  try {
    await payByWechat({ provider: 'wxpay', timeStamp, nonceStr, package: prepay, signType, paySign })
  } catch (failure) {
    throw isCancelled(failure) ? new Error('用户取消支付') : failure
  }
}

/** Copies the address of the payment page, and asks the parent to open it in the browser. */
async function openPayUrl(url: string) {
  const link = url.trim()
  if (!link) throw new Error('缺少支付链接')
  const dialog = { title: '请完成支付', cancelText: false } as const
  try {
    await copyText(link)
    await modal({ ...dialog, content: '支付链接已复制，请在浏览器中打开完成支付' })
  } catch {
    // Some phones copy only after a tap. If that fails, too, the parent can type the address.
    await modal({ ...dialog, content: `请在浏览器中打开链接完成支付：${link}`, confirmText: '复制链接' })
    await copyText(link).catch((error: unknown) => console.error('复制支付链接失败', error))
  }
}

/**
 * Takes the money for an order, in WeChat or in the browser: `orderResult`, the server's answer to the order, says which.
 * - Resolves with `atCashier: false` if the order is paid.
 * - Resolves with `atCashier: true` if the parent was sent to the browser: only the server knows whether they have paid there.
 * - Rejects if the payment has failed, or if the parent has cancelled it.
 */
export async function invokeYeePayPayment(orderResult: unknown, { needsOrderId = false } = {}) {
  const payload = parseYeePayOrderPayload(orderResult)
  if (!payload) throw new Error('订单创建失败')
  const orderId = extractYeePayOrderId(payload)
  if (isPaymentSuccessMessage(payload.message)) return { orderId, atCashier: false }
  if (needsOrderId && orderId === null) throw new Error('订单号获取失败')

  const params = parseWxPayMessage(payload.message) ?? pickPayParams(payload)
  const payUrl = pickPayUrl(payload)
  if (params) await requestWxPayment(params)
  else if (payUrl) await openPayUrl(payUrl)
  else throw new Error('暂不支持当前环境的支付方式')
  return { orderId, atCashier: !params }
}
