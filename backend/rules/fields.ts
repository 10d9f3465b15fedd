import { Refusal } from '../refusal'

/** Returns a request's text field, trimmed; an empty text if it is missing or of another type. */
export const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

const MAX_NAME_LENGTH = 20

/** Returns the name in a request, trimmed. Refuses a long one. */
export function nameOf(value: unknown) {
  const name = textOf(value)
  if ([...name].length > MAX_NAME_LENGTH) throw new Refusal(`名字最多${MAX_NAME_LENGTH}个字`)
  return name
}
