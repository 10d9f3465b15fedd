import { computed, proxyRefs, shallowRef } from 'vue'
import { selectWordByUnitId, wordStudyOut, wordStudySubmit, type ExperienceWordStudyDTO, type TrialUnitWords } from '@/api/experience'
import { usePage } from '@/phone/pages'
import { useHandIn } from '@/shared/errands/useHandIn'

export const LEARN = 1
export const QUIZ = 2

/** A unit, group by group: first on the learn card, then in the quiz. The place is saved when the page goes. */
export function useTrialStudy(unitId: string) {
  const page = usePage()
  const entryTime = performance.now()
  const studiedWordIdSet = new Set<number>()

  /** Neither card nor quiz before the words are there. */
  const unit = shallowRef<TrialUnitWords>({ studyType: 0, gindex: 1, rindex: 1 })
  const state = shallowRef<'loading' | 'failed' | 'empty' | 'studying' | 'complete'>('loading')
  const groups = computed(() => unit.value.wordGroupVOS ?? [])
  const wordTestVOList = computed(() => groups.value[unit.value.gindex - 1]?.wordTestVOList ?? [])

  const submission = useHandIn(wordStudySubmit, '学习提交', { onStored: () => (state.value = 'complete'), resumes: true })

  const useTime = () => Math.floor((performance.now() - entryTime) / 1000) + (unit.value.useTime ?? 0)

  async function load() {
    state.value = 'loading'
    try {
      unit.value = { ...(await selectWordByUnitId(unitId)) }
      state.value = groups.value.some((group) => group.wordTestVOList?.length) ? 'studying' : 'empty'
    } catch (error) {
      console.error('加载单词失败:', error)
      state.value = 'failed'
    }
  }

  function begin(studyType: number, gindex: number) {
    studiedWordIdSet.clear()
    unit.value = { ...unit.value, studyType, gindex, rindex: 1 }
  }

  function finishPart() {
    const { studyType, gindex } = unit.value
    if (studyType === LEARN) return begin(QUIZ, gindex)
    if (gindex < groups.value.length) return begin(LEARN, gindex + 1)
    void submission.finish(() => ({ unitId, useTime: useTime() }))
  }

  const handleScored = ({ wordId }: { wordId: number }) => void studiedWordIdSet.add(wordId)

  function savePlace() {
    const place = { unitId, studyType: unit.value.studyType, gindex: unit.value.gindex, useTime: useTime() }
    const entries = wordTestVOList.value.map(({ wordId, isFinish }): ExperienceWordStudyDTO => ({
      ...place,
      wordId,
      isFinish: isFinish === 1 || studiedWordIdSet.has(wordId) ? 1 : 0,
    }))
    wordStudyOut(entries).catch((error: unknown) => console.error('保存学习进度失败:', error))
  }

  if (!submission.isFinished) void load()
  page.onUnload(savePlace)

  return proxyRefs({ submission, unit, state, wordTestVOList, load, finishPart, handleScored })
}
