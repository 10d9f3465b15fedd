import type { SignStatus } from '@/api/parent'
import { isRecord } from '@/http/fields'

type Fields = { [Field in keyof SignStatus]?: unknown }

/** Returns the sign-in status. The payload is either the status itself or an answer with the status in its field `data`. */
export function unwrapSignPayload(payload: unknown): Fields {
  if (!isRecord(payload)) return {}
  if ('effectiveDay' in payload || 'signedToday' in payload || 'signedYesterday' in payload) return payload
  return isRecord(payload.data) ? payload.data : payload
}

const parseApiBool = (value: unknown) =>
  value === true || value === 1 || (typeof value === 'string' && ['true', '1'].includes(value.trim().toLowerCase()))

const count = (value: unknown) => Number(value) || 0

/** Returns what the card with seven days shows. */
export function signCard(payload: unknown) {
  const status = unwrapSignPayload(payload)
  const signedToday = parseApiBool(status.signedToday)
  const effectiveDay = count(status.effectiveDay)
  // If `signedYesterday` is missing, guess it: the only signed day on the card was yesterday, if it isn't today and there were sign-ins
  // before this card.
  const signedYesterday =
    status.signedYesterday == null
      ? !signedToday && effectiveDay === 1 && count(status.cumulative) > effectiveDay
      : parseApiBool(status.signedYesterday)
  const streakContinues = signedYesterday || (signedToday && effectiveDay > 1)
  return {
    signedToday,
    continuous: count(status.continuous),
    /** Number of highlighted days. */
    weekdone: streakContinues ? Math.min(7, Math.max(0, effectiveDay)) : Number(signedToday),
  }
}
