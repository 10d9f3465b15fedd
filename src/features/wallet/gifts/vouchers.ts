import type { PointsTransfer } from '@/api/points'
import { decodeOnce } from '@/phone/routes'

/* Giving away balance: checks the amount, and reads the redemption code from answers and links. */

const MIN_GIFT_POINTS = 100

/** Returns why the typed amount can't be given away, or undefined if it can. */
export function validateGiftAmount(typed: string, balance: number) {
  const amount = Number(typed)
  if (!amount) return '请输入赠送余额'
  if (amount < MIN_GIFT_POINTS) return `最低赠送${MIN_GIFT_POINTS}余额`
  if (amount > balance) return '可赠送余额不足'
}

/** The status may be text. A voucher without one counts as used. */
export const isUnused = ({ status }: PointsTransfer) => Number(status ?? NaN) === 0

/** Returns the redemption code in the server's answer to a new gift, or '' if there is none. */
export function transferCodeOf(answer: unknown) {
  if (typeof answer === 'string') return answer
  const fieldsOf = (value: unknown) => Object(value) as Record<string, unknown>
  const records = [fieldsOf(answer), fieldsOf(fieldsOf(answer).data)]
  return String(records.flatMap(({ code, transferCode, redemptionCode }) => [code, transferCode, redemptionCode]).find(Boolean) ?? '')
}

/**
 * Returns the first parameter `code` of a URL or a query string, or '' if it is missing. Keeps a "+", which `URLSearchParams` would turn
 * into a space, and a code that can't be decoded.
 */
function codeInside(text = '') {
  const pieces = (text.split('?')[1] ?? text).split('&').map((piece) => piece.split('='))
  const [, ...value] = pieces.find(([name]) => name === 'code') ?? []
  return decodeOnce(value.join('='))
}

/** The parameters of the page. A shared link contains `code`; a scanned QR code has it inside `scene` or `q`. */
export interface GiftLink {
  code?: string
  scene?: string
  q?: string
}

export const resolveCodeFromOptions = ({ code, scene, q }: GiftLink) => code || codeInside(scene) || codeInside(q)
