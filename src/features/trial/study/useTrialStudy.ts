import { computed, proxyRefs, shallowRef } from 'vue'
import { selectWordByUnitId, wordStudyOut, wordStudySubmit, type ExperienceWordStudyDTO, type TrialUnitWords } from '@/api/experience'
import { getCachedUserId } from '@/api/student'
import { usePage } from '@/phone/pages'
import { sendProgress, waitForSave } from '@/shared/errands/delivery'
import { removeProgress, storeProgress, unsentProgress, workIdOf } from '@/shared/errands/journal'
import { useWorkOwner } from '@/shared/errands/progress'
import { useHandIn } from '@/shared/errands/useHandIn'
import { resumedAt } from './place'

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
  const isLast = computed(() => unit.value.gindex >= groups.value.length)
  const wordTestVOList = computed(() => groups.value[unit.value.gindex - 1]?.wordTestVOList ?? [])

  const ownerId = useWorkOwner()
  const workId = workIdOf(wordStudyOut, unitId)
  const onAccepted = () => (state.value = 'complete')
  const submission = useHandIn(wordStudySubmit, '学习提交', { onAccepted, resumes: true, workId })

  const useTime = () => Math.floor((performance.now() - entryTime) / 1000) + (unit.value.useTime ?? 0)

  async function load() {
    state.value = 'loading'
    try {
      // Once it has arrived, the server tells it better: it knows which words the quiz has not asked yet.
      void sendProgress(workId)
      await waitForSave(workId)
      // Read first: it may arrive meanwhile, and still be missing from the answer.
      const left = unsentProgress<ExperienceWordStudyDTO[]>(workId)
      unit.value = resumedAt({ ...(await selectWordByUnitId(unitId)) }, left)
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
    if (!isLast.value) return begin(LEARN, gindex + 1)
    // Should it be refused, the unit is half-done again.
    keepPlace()
    void submission.finish(() => ({ unitId, useTime: useTime() }))
  }

  const handleScored = ({ wordId }: { wordId: number }) => void studiedWordIdSet.add(wordId)

  function placeNow() {
    const { studyType, gindex } = unit.value
    const common = { unitId, studyType, gindex, useTime: useTime() }
    return wordTestVOList.value.map(({ wordId, isFinish }): ExperienceWordStudyDTO => ({
      ...common,
      wordId,
      isFinish: isFinish === 1 || studiedWordIdSet.has(wordId) ? 1 : 0,
    }))
  }

  const keepPlace = () => storeProgress(workId, placeNow(), ownerId())

  /** Neither a unit that has not come nor one that is learned has a place to go back to. */
  const hasPlace = () => wordTestVOList.value.length > 0 && !(submission.isFinished && submission.note !== 'refused')

  function savePlace() {
    // A page that closes is hidden first.
    if (hasPlace()) return sendProgress(workId)
    if (ownerId() === getCachedUserId()) return wordStudyOut(placeNow()).catch(() => {})
  }

  if (!submission.isFinished) void load()
  // The phone may close the app without a word.
  page.onHide(() => hasPlace() && keepPlace())
  // It did not: of two saves in one quiz, the second would pass words for asked that were only learned.
  page.onShow(() => hasPlace() && removeProgress(workId))
  page.onUnload(savePlace)

  return proxyRefs({ submission, unit, state, isLast, wordTestVOList, load, finishPart, handleScored })
}
