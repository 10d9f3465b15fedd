import { phoneticSubmit, phoneticSubmitStudyOut, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { pendingErrands, unsentProgress, workIdOf } from '@/shared/errands/journal'

export const groupWorkId = (phoneme: PhoneticItem['phoneme']) => workIdOf(phoneticSubmitStudyOut, phoneme)

/** Lessons that were finished, and that the server may still refuse. */
const finishedLessons = () => pendingErrands(phoneticSubmit.url).map(({ request }) => request.data as PhoneticScores)

/** By symbol, the newest score. */
export const latestScores = (lessons: (PhoneticScores | undefined)[]) => {
  const scores = lessons.flatMap((lesson) => lesson?.phoneticDetailDTOS ?? [])
  return new Map(scores.filter(({ score }) => score !== null).map(({ itemId, score }) => [itemId, score]))
}

/** Of lessons that were finished or left, as far as the server may not have them. */
export const keptScores = () =>
  latestScores([...finishedLessons(), ...([0, 1, 2, 3] as const).map((phoneme) => unsentProgress<PhoneticScores>(groupWorkId(phoneme)))])

export const withScores = (items: PhoneticItem[], scores = keptScores()) =>
  items.map((item) => ({ ...item, score: scores.get(item.id) ?? item.score }))
