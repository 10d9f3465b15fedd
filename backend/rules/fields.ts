/** A text field of a request, trimmed; empty when it is missing or no text. */
export const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
