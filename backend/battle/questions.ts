import { shuffle } from '@/shared/study/shuffle'
import type { PkMode, PkQuestion } from '@/store/pkMatch'
import { bookById, books, groupsOf, type Word } from '../content'
import { audioOf } from '../media/speech'
import { QUESTION_COUNT } from '../rules/battle/battles'

const OPTION_COUNT = 4

/** Returns the battle mode. Apps send it as a number or a text; any other value counts as mode 1. */
export const modeOf = (mode: unknown): PkMode => (Number(mode) === 2 ? 2 : 1)

const wordsOf = (bookId: number) => groupsOf(bookById(bookId) ?? books[0]!).flatMap(({ words }) => words)

/** Leaves out words with the spelling or the meaning of an earlier one: a question would have two right options. */
const withoutAmbiguousWords = (words: Word[]) =>
  words.filter((word, index) => words.findIndex(({ name, paraphrase }) => name === word.name || paraphrase === word.paraphrase) === index)

function createQuestion(word: Word, words: Word[]): PkQuestion {
  const wrong = shuffle(words.filter((other) => other !== word)).slice(0, OPTION_COUNT - 1)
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

/** Returns questions about random words from the players' textbooks. */
export function createQuestions(bookIds: number[], count = QUESTION_COUNT) {
  const words = withoutAmbiguousWords(shuffle([...new Set(bookIds.flatMap(wordsOf))]))
  return words.slice(0, count).map((word) => createQuestion(word, words))
}
