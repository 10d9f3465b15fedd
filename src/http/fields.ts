/* What comes from outside (an answer, a rejection, something stored) may be anything. These read it without throwing. */

export type Fields = Record<string, unknown>

export const isRecord = (value: unknown): value is Fields => !!value && typeof value === 'object'

/** What is no record has no fields. */
export const fieldsOf = (value: unknown) => (isRecord(value) ? value : {})

/** Whether the user broke off what WeChat was asked for. */
export const isCancelled = (failure: unknown) => String(fieldsOf(failure).errMsg).includes('cancel')

/** A text is read as JSON, and is nothing when it is none; any other value stays as it is. */
export function fromJson(value: unknown): unknown {
  if (typeof value !== 'string') return value
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}
