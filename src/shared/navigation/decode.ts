/** Decodes a text that was URL-encoded once or more. What can't be decoded stays as it is. */
export function ensureDecodeURIComponent(text: string) {
  let decoded = text
  try {
    while (decoded.startsWith('%')) {
      const next = decodeURIComponent(decoded)
      if (next === decoded) break
      decoded = next
    }
  } catch {
    // A "%" that belongs to the text.
  }
  return decoded
}
