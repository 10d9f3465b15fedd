/* Read values of unknown type, such as answers, failures and stored data, without throwing. */

export type Fields = Record<string, unknown>

export const isRecord = (value: unknown): value is Fields => !!value && typeof value === 'object'

/** Returns a record as it is, and an empty one for anything else. */
export const fieldsOf = (value: unknown) => (isRecord(value) ? value : {})

/** Whether the user has cancelled a payment or a share in WeChat. */
export const isCancelled = (failure: unknown) => String(fieldsOf(failure).errMsg).includes('cancel')

/** Parses JSON text; undefined if it is invalid. Returns any other value as it is. */
export function fromJson(value: unknown): unknown {
  if (typeof value !== 'string') return value
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}
