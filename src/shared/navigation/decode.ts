/** Decodes a text that was URL-encoded one or more times. Only texts that begin with "%" count as encoded. */
export function ensureDecodeURIComponent(text: string) {
  let decoded = text
  try {
    while (decoded.startsWith('%')) {
      const next = decodeURIComponent(decoded)
      if (next === decoded) break
      decoded = next
    }
  } catch {
    // Not encoded: the "%" belongs to the text.
  }
  return decoded
}
