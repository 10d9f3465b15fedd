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
 * Returns the unit as if the server had already received `entries`, which say where the child has stopped. Finished words come first, as
 * the app skips the first `rindex - 1` words.
 */
export function withUnsentPlace(unit: TrialUnitWords, entries: readonly ExperienceWordStudyDTO[] = []): TrialUnitWords {
  const [first] = entries
  if (!first) return unit
  const { studyType, gindex, useTime } = first
  // The entries may lack words from earlier visits: the server doesn't mark those that are finished only on the cards.
  const isSameStep = unit.studyType === studyType && unit.gindex === gindex
  const finishedBefore = (isSameStep && unit.wordGroupVOS?.[gindex - 1]?.wordTestVOList?.slice(0, unit.rindex - 1)) || []
  const finishedIds = new Set([...finishedBefore, ...entries.filter(({ isFinish }) => isFinish)].map(({ wordId }) => wordId))
  const wordGroupVOS = unit.wordGroupVOS?.map((group, index) => {
    if (index !== gindex - 1) return group
    const words = group.wordTestVOList?.map((word) => ({ ...word, isFinish: Number(finishedIds.has(word.wordId)) }))
    return { ...group, wordTestVOList: words?.sort((one, other) => other.isFinish - one.isFinish) }
  })
  return { ...unit, studyType, gindex, useTime, rindex: finishedIds.size + 1, wordGroupVOS }
}
