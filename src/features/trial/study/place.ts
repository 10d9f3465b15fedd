import type { ExperienceWordStudyDTO, TrialUnitWords } from '@/api/experience'

/** Returns the unit with the place where the child left off. Without a saved place, that is the first word of the first group. */
export function withPlace(unit?: Partial<TrialUnitWords> | null): TrialUnitWords {
  const { studyType, gindex, rindex, useTime } = unit ?? {}
  return {
    ...unit,
    studyType: Number(studyType ?? 1),
    gindex: Number(gindex ?? 1),
    rindex: Number(rindex ?? 1),
    useTime: Number(useTime ?? 0),
  }
}

/**
 * Returns the unit as the server will return it when it has received `entries`: the words that the child has studied, and where they have
 * stopped. The finished words of the group come first, as the app skips the first `rindex - 1` words.
 *
 * They are returned as `finishedIds`, and not marked by `isFinish`: the quiz still has to ask the words that are finished on the cards.
 */
export function withUnsentPlace(unit: TrialUnitWords, entries: readonly ExperienceWordStudyDTO[] = []) {
  const [first] = entries
  if (!first) return { unit, finishedIds: [] }
  const { studyType, gindex, useTime } = first
  const group = unit.wordGroupVOS?.[gindex - 1]
  // The entries may lack words from earlier visits, as some servers don't mark those that are finished only on the cards.
  const isSameStep = unit.studyType === studyType && unit.gindex === gindex
  const finishedBefore = (isSameStep && group?.wordTestVOList?.slice(0, unit.rindex - 1)) || []
  const finishedIds = [...new Set([...finishedBefore, ...entries.filter(({ isFinish }) => isFinish)].map(({ wordId }) => wordId))]
  const isFinished = ({ wordId }: { wordId: number }) => Number(finishedIds.includes(wordId))
  const words = group?.wordTestVOList?.map((word) => ({ ...word, isFinish: 0 })).sort((one, other) => isFinished(other) - isFinished(one))
  const wordGroupVOS = unit.wordGroupVOS?.map((other) => (other === group ? { ...group, wordTestVOList: words } : other))
  return { unit: { ...unit, studyType, gindex, useTime, rindex: finishedIds.length + 1, wordGroupVOS }, finishedIds }
}
