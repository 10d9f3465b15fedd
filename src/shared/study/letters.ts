import { sizeToFit } from '@/shared/screen/fitText'

interface Letter {
  text: string
  /** Index in the whole word. */
  index: number
  isVowel: boolean
}

/** Longer words, such as "look forward to seeing you", are written in several rows. */
const MAX_ROW_LENGTH = 22
/** In design units. */
const ROW_WIDTH = 650

/** Returns the index of the space at which to break `text`, so that all rows have about the same length. Undefined without a space. */
function lineBreakOf(text: string) {
  const rowLength = text.length / Math.ceil(text.length / MAX_ROW_LENGTH)
  const spaces = [...text.matchAll(/ /g)].map(({ index }) => index)
  return spaces.sort((one, other) => Math.abs(one - rowLength) - Math.abs(other - rowLength))[0]
}

/** Splits a word into rows of letters. `vowelIndex` has the indexes of the vowels, as in "1,4". */
export function rowsOf(name: string, vowelIndex: string | null | undefined): Letter[][] {
  const vowels = new Set((vowelIndex ?? '').split(','))
  const letters = name.split('').map((text, index) => ({ text, index, isVowel: vowels.has(String(index)) }))
  const rows: Letter[][] = []
  let start = 0
  while (name.length - start > MAX_ROW_LENGTH) {
    const end = lineBreakOf(name.slice(start))
    if (!end) break
    rows.push(letters.slice(start, start + end))
    start += end + 1
  }
  return [...rows, letters.slice(start)]
}

/** Returns the font size of the word, in design units. It is smaller if a row would be wider than the screen. */
export function letterSize(name: string, rows: Letter[][]) {
  const largest = name.length <= 14 ? 72 : 48
  return Math.round(Math.min(...rows.map((row) => sizeToFit(row.map(({ text }) => text).join(''), ROW_WIDTH, largest))))
}

/** Returns the start and end of a chunk in the word, as `slice` takes them. `chunk` is the index in `chunks`. */
export function lettersOfChunk(name: string, chunks: readonly string[], chunk: number): [number, number] {
  const word = name.toLowerCase()
  let start = 0
  let end = 0
  for (const text of chunks.slice(0, chunk + 1)) {
    // Skips spaces and hyphens between the chunks.
    const found = word.indexOf(text.toLowerCase(), end)
    start = found < 0 ? end : found
    end = start + text.length
  }
  return [start, end]
}
