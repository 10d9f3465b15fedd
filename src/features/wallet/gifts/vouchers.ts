import type { PointsTransfer } from '@/api/points'

/* A gift of balance: its amount, and its code wherever that turns up. */

const MIN_GIFT_POINTS = 100

/** Why the typed amount can't be given away; nothing when it can. */
export function validateGiftAmount(typed: string, balance: number) {
  const amount = Number(typed)
  if (!amount) return '请输入赠送余额'
  if (amount < MIN_GIFT_POINTS) return `最低赠送${MIN_GIFT_POINTS}余额`
  if (amount > balance) return '可赠送余额不足'
}

/** The status may come as text; without one the voucher counts as used. */
export const isUnused = ({ status }: PointsTransfer) => Number(status ?? NaN) === 0

/** The code in the server's answer to a new gift; empty when it names none. */
export function transferCodeOf(answer: unknown) {
  if (typeof answer === 'string') return answer
  const fieldsOf = (value: unknown) => Object(value) as Record<string, unknown>
  const records = [fieldsOf(answer), fieldsOf(fieldsOf(answer).data)]
  return String(records.flatMap(({ code, transferCode, redemptionCode }) => [code, transferCode, redemptionCode]).find(Boolean) ?? '')
}

/** The first code in a link or a bare query; none when it can't be read. A "+" stays a "+". */
function codeInside(text = '') {
  const pieces = (text.split('?')[1] ?? text).split('&').map((piece) => piece.split('='))
  const [, ...value] = pieces.find(([name]) => name === 'code') ?? []
  try {
    return decodeURIComponent(value.join('='))
  } catch {
    return ''
  }
}

/** A shared link names the code; a scanned one has it inside `scene` or `q`. */
export interface GiftLink {
  code?: string
  scene?: string
  q?: string
}

export const resolveCodeFromOptions = ({ code, scene, q }: GiftLink) => code || codeInside(scene) || codeInside(q)
