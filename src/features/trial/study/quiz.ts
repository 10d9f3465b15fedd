import type { TrialWord } from '@/api/experience'

const SET_SIZE = 3

/** A group in the meaning quiz: set by set, each set asked twice. */
interface Quiz {
  /** The words that wait. */
  queue: TrialWord[]
  groupWords: TrialWord[]
  /** Right answers given in this set, over both passes. */
  answered: number
  /** Words of this set that were answered wrongly; they come again in the next. */
  mistakes: ReadonlySet<TrialWord>
  /** Words that were skipped, or answered rightly at least once. */
  correct: ReadonlySet<TrialWord>
}

const formNextGroup = (queue: TrialWord[], correct: Quiz['correct']): Quiz => ({
  queue: queue.slice(SET_SIZE),
  groupWords: queue.slice(0, SET_SIZE),
  answered: 0,
  mistakes: new Set(),
  correct,
})

/** A word without a right meaning would hold the child for ever: it is skipped like those that are done. */
export function startQuiz(words: TrialWord[], startIndex: number) {
  const queue = words.slice(startIndex).filter(({ paraphraseVoList }) => paraphraseVoList?.some(({ flag }) => flag === 1))
  return formNextGroup(queue, new Set(words.filter((word) => !queue.includes(word))))
}

/** None once the group is done. */
export const askedWord = ({ groupWords, answered }: Quiz): TrialWord | undefined => groupWords[answered % groupWords.length]

export function afterAnswer(quiz: Quiz, isRight: boolean): Quiz {
  const word = askedWord(quiz)!
  if (!isRight) return { ...quiz, mistakes: new Set(quiz.mistakes).add(word) }
  const { queue, groupWords, mistakes } = quiz
  const [answered, correct] = [quiz.answered + 1, new Set(quiz.correct).add(word)]
  if (answered < 2 * groupWords.length) return { ...quiz, answered, correct }
  return formNextGroup([...queue.slice(0, 1), ...groupWords.filter((word) => mistakes.has(word)), ...queue.slice(1)], correct)
}
