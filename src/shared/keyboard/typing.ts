/** A text being typed, with the place where the next character goes. */
export interface Typing {
  text: string
  cursor: number
}

/** Keys that do something else than type their own character. */
export const KEY = { symbols: '符', letters: '返回', upper: 'qie', delete: 'Backspace', space: 'space', enter: 'Enter' } as const

const COMMANDS: string[] = [KEY.symbols, KEY.letters, KEY.upper, KEY.enter]

const LETTERS = ['qwertyuiop', 'asdfghjkl', 'zxcvbnm']
const SYMBOLS = ['1234567890', `-/:;_&"'~`, ',()?!.@']

/** The three upper rows of keys as they stand; case, delete, space and Enter come on top. */
export function keyRows({ upper = false, symbols = false }) {
  if (symbols) return SYMBOLS.map((row) => [...row])
  return LETTERS.map((row) => [...(upper ? row.toUpperCase() : row)])
}

/** What a key makes of the text; the same value when it changes nothing. */
export function press(typing: Typing, code: string): Typing {
  const { text, cursor } = typing
  if (COMMANDS.includes(code)) return typing
  if (code === KEY.delete) return cursor > 0 ? { text: text.slice(0, cursor - 1) + text.slice(cursor), cursor: cursor - 1 } : typing
  const typed = code === KEY.space ? ' ' : code
  return { text: text.slice(0, cursor) + typed + text.slice(cursor), cursor: cursor + typed.length }
}
