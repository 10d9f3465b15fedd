import type { ExperienceWordStudyDTO, TrialUnitWords } from '@/api/experience'

/** The unit at the place where it was left, should the server not have heard of that yet. Words that are done come first. */
export function resumedAt(unit: TrialUnitWords, left: readonly ExperienceWordStudyDTO[] = []): TrialUnitWords {
  const [first] = left
  if (!first) return unit
  const { studyType, gindex, useTime } = first
  const done = left.filter(({ isFinish }) => isFinish).map(({ wordId }) => wordId)
  const wordGroupVOS = unit.wordGroupVOS?.map((group, index) => {
    if (index !== gindex - 1) return group
    const words = group.wordTestVOList?.map((word) => ({ ...word, isFinish: Number(done.includes(word.wordId)) }))
    return { ...group, wordTestVOList: words?.sort((one, other) => other.isFinish - one.isFinish) }
  })
  return { ...unit, studyType, gindex, useTime, rindex: done.length + 1, wordGroupVOS }
}
