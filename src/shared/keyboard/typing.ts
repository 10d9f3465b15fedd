/** The typed text and the index at which the next character is inserted. */
export interface Typing {
  text: string
  cursor: number
}

/** Codes of the keys that don't type their own character. `upper` switches between lower and upper case. */
export const KEY = { symbols: '符', letters: '返回', upper: 'qie', delete: 'Backspace', space: 'space', enter: 'Enter' } as const

/** Keys that don't change the text. */
const COMMANDS: string[] = [KEY.symbols, KEY.letters, KEY.upper, KEY.enter]

const LETTERS = ['qwertyuiop', 'asdfghjkl', 'zxcvbnm']
const SYMBOLS = ['1234567890', `-/:;_&"'~`, ',()?!.@']

/** Returns the characters of the three upper rows of keys. */
export function keyRows({ upper = false, symbols = false }) {
  if (symbols) return SYMBOLS.map((row) => [...row])
  return LETTERS.map((row) => [...(upper ? row.toUpperCase() : row)])
}

/** Returns the text and the cursor after a key was pressed. If nothing changes, returns `typing` itself. */
export function applyKey(typing: Typing, code: string): Typing {
  const { text, cursor } = typing
  if (COMMANDS.includes(code)) return typing
  if (code === KEY.delete) return cursor > 0 ? { text: text.slice(0, cursor - 1) + text.slice(cursor), cursor: cursor - 1 } : typing
  const typed = code === KEY.space ? ' ' : code
  return { text: text.slice(0, cursor) + typed + text.slice(cursor), cursor: cursor + typed.length }
}
