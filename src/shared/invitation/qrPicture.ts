const TYPE_BY_BEGINNING = { '/9j/': 'jpeg', iVBOR: 'png', R0lGOD: 'gif' }

/** The server's answer as the address of a picture; empty when it has none to give. */
export function parseQrBase64(raw: unknown) {
  const text = String(raw ?? '').trim()
  if (['', 'null', 'undefined'].includes(text)) return ''
  if (text.startsWith('data:image')) return text
  const [, type = 'png'] = Object.entries(TYPE_BY_BEGINNING).find(([beginning]) => text.startsWith(beginning)) ?? []
  return `data:image/${type};base64,${text}`
}
