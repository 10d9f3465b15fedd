import { Refusal } from '../refusal'

/** A text field of a request, trimmed; empty when it is missing or no text. */
export const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

const LONGEST_NAME = 20

/** A name, as others see it in their rankings. */
export function nameOf(value: unknown) {
  const name = textOf(value)
  if ([...name].length > LONGEST_NAME) throw new Refusal(`名字最多${LONGEST_NAME}个字`)
  return name
}
