/* Where formulas begin and end in a text that also holds tags. */

interface Delimiter {
  left: string
  right: string
  display: boolean
}

/** Longest first, so that "$$" is not taken for two "$". */
export const defaultDelimiters: Delimiter[] = [
  { left: '$$', right: '$$', display: true },
  { left: '\\[', right: '\\]', display: true },
  { left: '\\(', right: '\\)', display: false },
  { left: '$', right: '$', display: false },
]

export type MathPiece = { type: 'math'; data: string; rawData: string; display: boolean }
type Piece = { type: 'text'; data: string } | MathPiece
type Segment = { type: 'tag' | 'text'; value: string }

const isInsideHtmlTag = (text: string, position: number) => text.lastIndexOf('<', position) > text.lastIndexOf('>', position)

/** The positions of `sign` outside tags, from left to right. */
export function placesOf(sign: string, text: string) {
  const places: number[] = []
  for (let at = text.indexOf(sign); at >= 0; at = text.indexOf(sign, at + sign.length)) {
    if (!isInsideHtmlTag(text, at)) places.push(at)
  }
  return places
}

/** What looks like a tag but holds signs of TeX is an inequality. */
const TAG_IN_FORMULA = /^<\/?[a-z][^>${}\\]*>/i

/** Where `right` closes the formula that goes on from `start`; -1 when nothing does. */
export function findEndOfMath(right: string, text: string, start: number) {
  let depth = 0
  for (let at = start; at < text.length; at++) {
    const tag = text[at] === '<' && TAG_IN_FORMULA.exec(text.slice(at))
    if (tag) at += tag[0].length - 1
    else if (depth <= 0 && text.startsWith(right, at) && !isInsideHtmlTag(text, at)) return at
    else if (text[at] === '\\') at++
    else if (text[at] === '{') depth++
    else if (text[at] === '}') depth--
  }
  return -1
}

/** Delimiters pair from left to right; one that is never closed is dropped. */
export function splitAtDelimiters(text: string, delimiters: Delimiter[]) {
  const pieces: Piece[] = []
  let pending = 0
  const emitTextUpTo = (end: number) => end > pending && pieces.push({ type: 'text', data: text.slice(pending, end) })

  for (let at = 0; at < text.length;) {
    const delimiter = delimiters.find(({ left }) => text.startsWith(left, at))
    if (!delimiter || isInsideHtmlTag(text, at)) {
      at++
      continue
    }
    emitTextUpTo(at)
    const { left, right, display } = delimiter
    const start = at + left.length
    const end = findEndOfMath(right, text, start)
    pending = end < 0 ? start : end + right.length
    if (end >= 0) pieces.push({ type: 'math', data: text.slice(start, end), rawData: text.slice(at, pending), display })
    at = pending
  }
  emitTextUpTo(text.length)
  return pieces
}

/** Dollar signs open and close alike, so only a bracket can be found open. */
function detectUnclosedMath(text: string): { hasOpen: boolean; openDelimiter?: Delimiter } {
  const lastOf = (sign: string) => placesOf(sign, text).at(-1) ?? -1
  const openings = defaultDelimiters.map(({ left }) => lastOf(left))
  const lastOpening = Math.max(...openings)
  const hasOpen = lastOpening > Math.max(...defaultDelimiters.map(({ right }) => lastOf(right)))
  return { hasOpen, openDelimiter: hasOpen ? defaultDelimiters[openings.indexOf(lastOpening)] : undefined }
}

/** Tags and the texts between them; a formula that runs over tags stays one text. */
export function splitHtmlAndText(html: string) {
  const segments: Segment[] = []
  let unclosed: Segment | undefined
  html.split(/(<\/?[a-z][^>]*>)/i).forEach((value, index) => {
    if (!value) return
    const type = index % 2 ? 'tag' : 'text'
    if (unclosed) unclosed.value += value
    else segments.push({ type, value })
    const last = segments.at(-1)!
    if (type === 'text') unclosed = detectUnclosedMath(last.value).hasOpen ? last : undefined
  })
  return segments
}
