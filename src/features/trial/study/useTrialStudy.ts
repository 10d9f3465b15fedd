import { computed, proxyRefs, shallowRef } from 'vue'
import { selectWordByUnitId, wordStudyOut, wordStudySubmit, type ExperienceWordStudyDTO, type TrialUnitWords } from '@/api/experience'
import { usePage } from '@/phone/pages'

export const LEARN = 1
export const QUIZ = 2

/** A unit, group by group: first on the learn card, then in the quiz. The place is saved when the page goes. */
export function useTrialStudy(unitId: string) {
  const page = usePage()
  const entryTime = Date.now()
  const studiedWordIdSet = new Set<number>()

  const unit = shallowRef<TrialUnitWords>({ studyType: LEARN, gindex: 1, rindex: 1 })
  const state = shallowRef<'loading' | 'failed' | 'empty' | 'studying' | 'complete'>('loading')
  const groups = computed(() => unit.value.wordGroupVOS ?? [])
  const wordTestVOList = computed(() => groups.value[unit.value.gindex - 1]?.wordTestVOList ?? [])

  const useTime = () => Math.floor((Date.now() - entryTime) / 1000) + (unit.value.useTime ?? 0)

  async function getdata() {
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

  async function submit2() {
    const { studyType, gindex } = unit.value
    if (studyType === LEARN) return begin(QUIZ, gindex)
    if (gindex < groups.value.length) return begin(LEARN, gindex + 1)
    try {
      await wordStudySubmit({ unitId, useTime: useTime() })
      state.value = 'complete'
    } catch (error) {
      console.error('提交学习记录失败:', error)
    }
  }

  const handleScored = ({ wordId }: { wordId: number }) => void studiedWordIdSet.add(wordId)

  function wordStudyOutSumbit() {
    const place = { unitId, studyType: unit.value.studyType, gindex: unit.value.gindex, useTime: useTime() }
    const entries = wordTestVOList.value.map(({ wordId, isFinish }): ExperienceWordStudyDTO => ({
      ...place,
      wordId,
      isFinish: isFinish === 1 || studiedWordIdSet.has(wordId) ? 1 : 0,
    }))
    wordStudyOut(entries).catch((error: unknown) => console.error('保存学习进度失败:', error))
  }

  void getdata()
  page.onUnload(wordStudyOutSumbit)

  return proxyRefs({ unit, state, wordTestVOList, submit2, handleScored })
}
