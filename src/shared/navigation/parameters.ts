/** Converts a value to a page parameter: URL-encoded JSON. */
export const toParameter = (value: unknown) => encodeURIComponent(JSON.stringify(value))

/** Reads a parameter that `toParameter` has made. Returns the text itself if it is no JSON. */
export function fromParameter(text = ''): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Reads a parameter with a list of records. Returns an empty list if it is missing or damaged. */
export function listFromParameter<Item extends object>(text?: string): Item[] {
  const list = fromParameter(text)
  return Array.isArray(list) ? list.filter((item) => item && typeof item === 'object') : []
}
