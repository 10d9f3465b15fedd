import { shuffle } from '@/shared/study/shuffle'
import type { PkMode, PkQuestion } from '@/store/pkMatch'
import { bookById, books, groupsOf, type Word } from '../content'
import { audioOf } from '../media/speech'

export const QUESTIONS = 10
const OPTIONS = 4

/** Apps send the mode as a number or a text; anything else is the first. */
export const modeOf = (mode: unknown): PkMode => (Number(mode) === 2 ? 2 : 1)

const wordsOf = (bookId: number) => groupsOf(bookById(bookId) ?? books[0]!).flatMap(({ words }) => words)

/** No two of them are spelled alike or mean the same, so each question has one right option. */
const distinct = (words: Word[]) =>
  words.filter((word, index) => words.findIndex(({ name, paraphrase }) => name === word.name || paraphrase === word.paraphrase) === index)

function questionOn(word: Word, words: Word[]): PkQuestion {
  const wrong = shuffle(words.filter((other) => other !== word)).slice(0, OPTIONS - 1)
  return {
    wordId: word.id,
    wordName: word.name,
    wordParaphrases: word.paraphrase,
    paraphraseVoList: shuffle([word, ...wrong]).map((option) => ({
      flag: Number(option === word),
      wordName: option.name,
      paraphrase: option.paraphrase,
    })),
    wordAudioVoList: ([1, 2] as const).map((type) => ({ type, url: audioOf(word.name, type) })),
  }
}

/** Questions on the words of the players' textbooks. */
export function setQuestions(bookIds: number[], count = QUESTIONS) {
  const words = distinct(shuffle([...new Set(bookIds.flatMap(wordsOf))]))
  return words.slice(0, count).map((word) => questionOn(word, words))
}
