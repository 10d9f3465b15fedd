/** The first characters of a picture in Base64 tell its format. */
const TYPE_BY_PREFIX = { '/9j/': 'jpeg', iVBOR: 'png', R0lGOD: 'gif' }

/** Converts the server's answer, a picture in Base64, to a data URL. Returns '' if the answer contains no picture. */
export function parseQrBase64(raw: unknown) {
  const text = String(raw ?? '').trim()
  if (['', 'null', 'undefined'].includes(text)) return ''
  if (text.startsWith('data:image')) return text
  const [, type = 'png'] = Object.entries(TYPE_BY_PREFIX).find(([prefix]) => text.startsWith(prefix)) ?? []
  return `data:image/${type};base64,${text}`
}
