import { press, type Typing } from '@/shared/keyboard/typing'

/** How far a child has come in writing down a list of words. */
export interface Dictation {
  /** Position of the current word. */
  index: number
  /** 'right' and 'wrong' follow a check; 'analysis': the child studies the word before writing it again. */
  step: 'writing' | 'right' | 'wrong' | 'analysis'
  answer: Typing
  /** Wrong checks of the whole dictation. */
  errors: number
  /** For each word that was checked: whether its first answer was right. */
  firstTries: readonly boolean[]
}

const NOTHING: Typing = { text: '', cursor: 0 }

export const startDictation = (): Dictation => ({ index: 0, step: 'writing', answer: NOTHING, errors: 0, firstTries: [] })

/** Case, the form of apostrophes and brackets, and spaces at the ends don't count. */
const plain = (text: string | null | undefined) =>
  (text ?? '').toLowerCase().replace(/[‘’]/g, "'").replace(/（/g, '(').replace(/）/g, ')').trim()

export function check(dictation: Dictation, name: string | null | undefined): Dictation {
  const { index, answer, errors, firstTries } = dictation
  const right = plain(answer.text) === plain(name)
  return {
    ...dictation,
    step: right ? 'right' : 'wrong',
    errors: errors + Number(!right),
    firstTries: firstTries.length > index ? firstTries : [...firstTries, right],
  }
}

export const nextWord = (dictation: Dictation): Dictation => ({
  ...dictation,
  index: dictation.index + 1,
  step: 'writing',
  answer: NOTHING,
})

export const analyse = (dictation: Dictation): Dictation => ({ ...dictation, step: 'analysis', answer: NOTHING })

/** The same word waits for an answer, with what stands there already. */
export const writeAgain = (dictation: Dictation): Dictation => ({ ...dictation, step: 'writing' })

export const type = (dictation: Dictation, code: string): Dictation => ({ ...dictation, answer: press(dictation.answer, code) })

export const putCursor = (dictation: Dictation, cursor: number): Dictation => ({ ...dictation, answer: { ...dictation.answer, cursor } })

/** Per cent of the words that are done. */
export const progressOf = ({ index }: Dictation, count: number) => Math.floor((index / Math.max(count, 1)) * 100)

/** Wrong answers of the whole dictation decide its stars. */
export function starsFor(errors: number) {
  if (errors === 0) return 3
  return errors <= 3 ? 2 : 1
}

/** One for each word that was right at once. */
export const coinsFor = ({ firstTries }: Dictation) => firstTries.filter(Boolean).length
