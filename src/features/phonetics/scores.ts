import { phoneticSubmitStudyOut, type PhoneticItem, type PhoneticScores } from '@/api/phonetic'
import { leftAt, placeOf } from '@/shared/errands/halfDone'

export const placeOfGroup = (phoneme: PhoneticItem['phoneme']) => placeOf(phoneticSubmitStudyOut, phoneme)

/** By symbol: scores of lessons that were left, as far as the server may not have them. */
export const keptScores = () => {
  const lessons = ([0, 1, 2, 3] as const).map((phoneme) => leftAt<PhoneticScores>(placeOfGroup(phoneme)))
  return new Map(lessons.flatMap((lesson) => lesson?.phoneticDetailDTOS ?? []).map(({ itemId, score }) => [itemId, score]))
}

export const withScores = (items: PhoneticItem[], scores = keptScores()) =>
  items.map((item) => ({ ...item, score: scores.get(item.id) ?? item.score }))
