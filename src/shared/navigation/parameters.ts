/** A value as a page parameter: its JSON text, URL-encoded. */
export const toParameter = (value: unknown) => encodeURIComponent(JSON.stringify(value))

/** The value of a page's parameter that `toParameter` has written; what can't be read stays the text that it is. */
export function fromParameter(text = ''): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** The records of a list that came as a parameter; none when it is missing or unreadable. */
export function listFromParameter<Item extends object>(text?: string): Item[] {
  const list = fromParameter(text)
  return Array.isArray(list) ? list.filter((item) => item && typeof item === 'object') : []
}
