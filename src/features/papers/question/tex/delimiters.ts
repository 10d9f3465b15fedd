/* Finds the formulas in HTML by their delimiters. */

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

/** Returns the positions of a delimiter outside tags, from left to right. */
export function positionsOf(delimiter: string, text: string) {
  const positions: number[] = []
  for (let position = text.indexOf(delimiter); position >= 0; position = text.indexOf(delimiter, position + delimiter.length)) {
    if (!isInsideHtmlTag(text, position)) positions.push(position)
  }
  return positions
}

/** Matches a tag, but not the "<b$ and $c>" of "$a<b$ and $c>d$". */
const TAG_IN_FORMULA = /^<\/?[a-z][^>${}\\]*>/i

/** Returns the position of the delimiter `right` that closes the formula whose content begins at `start`, or -1. */
export function findEndOfMath(right: string, text: string, start: number) {
  let depth = 0
  for (let position = start; position < text.length; position++) {
    const tag = text[position] === '<' && TAG_IN_FORMULA.exec(text.slice(position))
    if (tag) position += tag[0].length - 1
    else if (depth <= 0 && text.startsWith(right, position) && !isInsideHtmlTag(text, position)) return position
    else if (text[position] === '\\') position++
    else if (text[position] === '{') depth++
    else if (text[position] === '}') depth--
  }
  return -1
}

/** Splits text into formulas and the text between them. Removes an opening delimiter that is never closed. */
export function splitAtDelimiters(text: string, delimiters: Delimiter[]) {
  const pieces: Piece[] = []
  let textStart = 0
  const emitTextUpTo = (end: number) => end > textStart && pieces.push({ type: 'text', data: text.slice(textStart, end) })

  for (let position = 0; position < text.length;) {
    const delimiter = delimiters.find(({ left }) => text.startsWith(left, position))
    if (!delimiter || isInsideHtmlTag(text, position)) {
      position++
      continue
    }
    emitTextUpTo(position)
    const { left, right, display } = delimiter
    const start = position + left.length
    const end = findEndOfMath(right, text, start)
    textStart = end < 0 ? start : end + right.length
    if (end >= 0) pieces.push({ type: 'math', data: text.slice(start, end), rawData: text.slice(position, textStart), display })
    position = textStart
  }
  emitTextUpTo(text.length)
  return pieces
}

/** Finds a "\(" or "\[" that is not closed in `text`. Doesn't find an unclosed "$", as it looks like a closing one. */
function detectUnclosedMath(text: string): { hasOpen: boolean; openDelimiter?: Delimiter } {
  const lastPositionOf = (delimiter: string) => positionsOf(delimiter, text).at(-1) ?? -1
  const openings = defaultDelimiters.map(({ left }) => lastPositionOf(left))
  const lastOpening = Math.max(...openings)
  const hasOpen = lastOpening > Math.max(...defaultDelimiters.map(({ right }) => lastPositionOf(right)))
  return { hasOpen, openDelimiter: hasOpen ? defaultDelimiters[openings.indexOf(lastOpening)] : undefined }
}

/** Splits HTML into tags and the text between them, but not within "\(…\)" and "\[…\]": these formulas may contain tags. */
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
