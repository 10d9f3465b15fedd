import { sizeToFit } from '@/shared/screen/fitText'

interface Letter {
  text: string
  /** Position in the word, counted from 0. */
  at: number
  vowel: boolean
}

/** Longer names stand on several rows. */
const ROW_LENGTH = 22
const ROW_WIDTH = 650

/** Where to break `text` for rows of like length: at a space, if it has one. */
function breakOf(text: string) {
  const wanted = text.length / Math.ceil(text.length / ROW_LENGTH)
  const spaces = [...text.matchAll(/ /g)].map(({ index }) => index)
  return spaces.sort((one, other) => Math.abs(one - wanted) - Math.abs(other - wanted))[0]
}

/** The letters of a word in the rows in which they are written. */
export function rowsOf(name: string, vowelIndex: string | null | undefined): Letter[][] {
  const vowels = new Set((vowelIndex ?? '').split(','))
  const letters = name.split('').map((text, at) => ({ text, at, vowel: vowels.has(String(at)) }))
  const rows: Letter[][] = []
  let start = 0
  while (name.length - start > ROW_LENGTH) {
    const end = breakOf(name.slice(start))
    if (!end) break
    rows.push(letters.slice(start, start + end))
    start += end + 1
  }
  return [...rows, letters.slice(start)]
}

/** Size of the letters in design units; smaller where a row would not fit the screen. */
export function letterSize(name: string, rows: Letter[][]) {
  const largest = name.length <= 14 ? 72 : 48
  return Math.round(Math.min(...rows.map((row) => sizeToFit(row.map(({ text }) => text).join(''), ROW_WIDTH, largest))))
}

/** The letters of one chunk: from the first position to the one after the last. */
export function lettersOfChunk(name: string, chunks: readonly string[], chunk: number): [number, number] {
  const word = name.toLowerCase()
  let start = 0
  let end = 0
  for (const text of chunks.slice(0, chunk + 1)) {
    // Spaces and hyphens between chunks belong to none of them.
    const found = word.indexOf(text.toLowerCase(), end)
    start = found < 0 ? end : found
    end = start + text.length
  }
  return [start, end]
}
