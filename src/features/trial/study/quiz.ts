import type { TrialWord } from '@/api/experience'

const SET_SIZE = 3

export const isRight = ({ flag }: TrialWord['paraphraseVoList'][number]) => Number(flag) === 1

/** The state of the quiz on a group of words. They are asked in sets of up to three, each set twice. */
interface Quiz {
  /** Words of the following sets. */
  queue: TrialWord[]
  /** Words of the current set. */
  setWords: TrialWord[]
  /** Number of right answers in the current set, over both rounds. */
  rightAnswers: number
  /** Words of the current set that were answered wrongly. They are asked again in the next set. */
  mistakes: ReadonlySet<TrialWord>
  /** Words that were skipped, or answered correctly at least once. */
  finished: ReadonlySet<TrialWord>
}

const startSet = (queue: TrialWord[], finished: Quiz['finished']): Quiz => ({
  queue: queue.slice(SET_SIZE),
  setWords: queue.slice(0, SET_SIZE),
  rightAnswers: 0,
  mistakes: new Set(),
  finished,
})

/** Skips the first `startIndex` words, which are finished, and words without a right meaning, which could never be answered correctly. */
export function startQuiz(words: TrialWord[], startIndex: number) {
  const queue = words.slice(startIndex).filter(({ paraphraseVoList }) => paraphraseVoList?.some(isRight))
  return startSet(queue, new Set(words.filter((word) => !queue.includes(word))))
}

/** Returns the word to ask now. Undefined if the group is finished. */
export const askedWord = ({ setWords, rightAnswers }: Quiz): TrialWord | undefined => setWords[rightAnswers % setWords.length]

/** Returns the quiz after an answer. After a wrong one, the same word is asked again at once. */
export function afterAnswer(quiz: Quiz, isRight: boolean): Quiz {
  const word = askedWord(quiz)!
  if (!isRight) return { ...quiz, mistakes: new Set(quiz.mistakes).add(word) }
  const { queue, setWords, mistakes } = quiz
  const [rightAnswers, finished] = [quiz.rightAnswers + 1, new Set(quiz.finished).add(word)]
  if (rightAnswers < 2 * setWords.length) return { ...quiz, rightAnswers, finished }
  // The next set begins with one new word, followed by those that were answered wrongly.
  return startSet([...queue.slice(0, 1), ...setWords.filter((word) => mistakes.has(word)), ...queue.slice(1)], finished)
}
