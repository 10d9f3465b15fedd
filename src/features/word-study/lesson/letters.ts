export interface Letter {
  text: string
  /** Position in the word, counted from 0. */
  at: number
  vowel: boolean
}

/** Longer names stand on more than one row. */
const ROW_LENGTH = 22

/** The letters of a word in the rows in which they are written, broken at spaces into rows of like length. */
export function rowsOf(name: string, vowelIndex: string | null | undefined): Letter[][] {
  const vowels = new Set(
    (vowelIndex ?? '')
      .split(',')
      .filter((index) => index.trim())
      .map(Number),
  )
  const letters = [...name].map((text, at) => ({ text, at, vowel: vowels.has(at) }))
  const rowLength = name.length / Math.ceil(name.length / ROW_LENGTH)
  const rows: Letter[][] = []
  let start = 0
  for (const { text, at } of letters) {
    if (text !== ' ') continue
    const next = name.indexOf(' ', at + 1)
    const wordEnd = next < 0 ? name.length : next
    if (name.length <= ROW_LENGTH || (wordEnd - start <= ROW_LENGTH && at - start < rowLength - 1)) continue
    rows.push(letters.slice(start, at))
    start = at + 1
  }
  return [...rows, letters.slice(start)]
}

/** Size of the letters in design units. */
export const letterSize = (name: string) => (name.length <= 14 ? 72 : 48)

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
