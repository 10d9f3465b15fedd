import { computed, proxyRefs, shallowRef } from 'vue'
import { selectWordByUnitId, wordStudyOut, wordStudySubmit, type ExperienceWordStudyDTO, type TrialUnitWords } from '@/api/experience'
import { getCachedUserId } from '@/api/student'
import { usePage } from '@/phone/pages'
import { sendProgress, waitForSave } from '@/shared/errands/delivery'
import { removeProgress, storeProgress, unsentProgress, workIdOf } from '@/shared/errands/journal'
import { useWorkOwner } from '@/shared/errands/progress'
import { useHandIn } from '@/shared/errands/useHandIn'
import { secondsSince } from '../secondsSince'
import { withPlace, withUnsentPlace } from './place'

export const LEARN = 1
export const QUIZ = 2

/**
 * Leads the child through a unit. Each group of words is studied on the learn card first, then asked in the quiz. When the page is closed,
 * it saves the place where the child has stopped.
 */
export function useTrialStudy(unitId: string) {
  const page = usePage()
  const entryTime = Date.now()
  /** The words that the child has finished in this step, in addition to those that the server has marked. */
  const finishedWordIds = new Set<number>()

  /** `studyType` 0: until the words have loaded, the page shows neither the learn card nor the quiz. */
  const unit = shallowRef<TrialUnitWords>({ studyType: 0, gindex: 1, rindex: 1 })
  const state = shallowRef<'loading' | 'failed' | 'empty' | 'studying' | 'complete'>('loading')
  const groups = computed(() => unit.value.wordGroupVOS ?? [])
  const isLast = computed(() => unit.value.gindex >= groups.value.length)
  const wordTestVOList = computed(() => groups.value[unit.value.gindex - 1]?.wordTestVOList ?? [])

  const ownerId = useWorkOwner()
  const workId = workIdOf(wordStudyOut, unitId)
  const onAccepted = () => (state.value = 'complete')
  const submission = useHandIn(wordStudySubmit, '学习提交', { onAccepted, resumes: true, workId })

  const useTime = () => secondsSince(entryTime) + (unit.value.useTime ?? 0)

  async function load() {
    state.value = 'loading'
    try {
      // First sends the stored place, if any: the server knows better than `withUnsentPlace` where the child goes on.
      void sendProgress(workId)
      await waitForSave(workId)
      // Read the unsent place before the request: it may be sent and removed from the phone meanwhile, though the answer lacks it.
      const unsentEntries = unsentProgress<ExperienceWordStudyDTO[]>(workId)
      const resumed = withUnsentPlace(withPlace(await selectWordByUnitId(unitId)), unsentEntries)
      for (const wordId of resumed.finishedIds) finishedWordIds.add(wordId)
      unit.value = resumed.unit
      state.value = groups.value.some((group) => group.wordTestVOList?.length) ? 'studying' : 'empty'
    } catch (error) {
      console.error('加载单词失败:', error)
      state.value = 'failed'
    }
  }

  function startStep(studyType: number, gindex: number) {
    finishedWordIds.clear()
    unit.value = { ...unit.value, studyType, gindex, rindex: 1 }
  }

  function finishStep() {
    const { studyType, gindex } = unit.value
    if (studyType === LEARN) return startStep(QUIZ, gindex)
    if (!isLast.value) return startStep(LEARN, gindex + 1)
    // If the server refuses the finished unit, this place is restored.
    storePlace()
    void submission.finish(() => ({ unitId, useTime: useTime() }))
  }

  const handleScored = ({ wordId }: { wordId: number }) => void finishedWordIds.add(wordId)

  function currentPlace() {
    const { studyType, gindex } = unit.value
    const common = { unitId, studyType, gindex, useTime: useTime() }
    return wordTestVOList.value.map(({ wordId, isFinish }): ExperienceWordStudyDTO => ({
      ...common,
      wordId,
      isFinish: Number(isFinish) === 1 || finishedWordIds.has(wordId) ? 1 : 0,
    }))
  }

  const storePlace = () => storeProgress(workId, currentPlace(), ownerId())

  /** There is no place to save before the words have loaded, nor after the unit was finished, unless the server has refused it. */
  const hasPlace = () => wordTestVOList.value.length > 0 && !(submission.isFinished && submission.note !== 'refused')

  function savePlace() {
    // The place was stored when the page was hidden, which always happens before it is closed.
    if (hasPlace()) return sendProgress(workId)
    // There is nothing to save, but the server expects the request all the same. Don't send it if another parent has signed in.
    if (ownerId() === getCachedUserId()) return wordStudyOut(currentPlace()).catch(() => {})
  }

  if (!submission.isFinished) void load()
  // The phone may close a hidden app without another event.
  page.onHide(() => hasPlace() && storePlace())
  // The app was not closed after all: remove the stored place before it is sent in the background. The child goes on from here.
  page.onShow(() => hasPlace() && removeProgress(workId))
  page.onUnload(savePlace)

  return proxyRefs({ submission, unit, state, isLast, wordTestVOList, load, finishStep, handleScored })
}
