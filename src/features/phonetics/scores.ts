import { phoneticSubmit, phoneticSubmitStudyOut, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { pendingErrands, unsentProgress, workIdOf } from '@/shared/errands/journal'

export const groupWorkId = (phoneme: PhoneticItem['phoneme']) => workIdOf(phoneticSubmitStudyOut, phoneme)

/** Returns the scores of finished lessons that the server has not accepted yet. */
const finishedLessons = () => pendingErrands(phoneticSubmit.url).map(({ request }) => request.data as PhoneticScores)

/** Returns the latest score of each symbol, by its id. `lessons` begin with the oldest. */
export const latestScores = (lessons: (PhoneticScores | undefined)[]) => {
  const scores = lessons.flatMap((lesson) => lesson?.phoneticDetailDTOS ?? [])
  return new Map(scores.filter(({ score }) => score !== null).map(({ itemId, score }) => [itemId, score]))
}

/** Returns the scores that the server may lack, by symbol id. They are from lessons that were finished or left. */
export const unsentScores = () =>
  latestScores([...finishedLessons(), ...([0, 1, 2, 3] as const).map((phoneme) => unsentProgress<PhoneticScores>(groupWorkId(phoneme)))])

/** Returns a copy of all symbols. Those that have a score in `scores` get it in place of their own. */
export const withScores = (items: PhoneticItem[], scores = unsentScores()) =>
  items.map((item) => ({ ...item, score: scores.get(item.id) ?? item.score }))
