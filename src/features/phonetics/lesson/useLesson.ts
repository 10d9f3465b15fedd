import { computed, reactive, shallowRef, watch } from 'vue'
import type { PhoneticItem } from '@/api/phonetic'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { clips, useSounds } from '@/shared/study/sounds'
import { refTextOf, withPronunciation } from './phonemes'

/** 1: study the symbol. 2: read it aloud. 3: listen to words that contain its sound. */
export type Step = 1 | 2 | 3

const MIN_GOOD_SCORE = 90
const MAX_ATTEMPTS = 3
const NEXT_STEP_DELAY = 800
const TRY_AGAIN_DURATION = 1000
const STILL_RECORDING = '正在录音中，请先完成跟读'
const READ_FIRST = '请先跟读'

interface LessonHandlers {
  /** Called before a sound is played or recorded. */
  pauseVideo: () => void
  /** Called when the child taps "下一个" at the last symbol. */
  finish: () => void
}

/** Leads the child through the symbols of a group, each in three steps. Writes the scores into `items`. */
export function useLesson(items: PhoneticItem[], { pauseVideo, finish }: LessonHandlers) {
  const page = usePage()
  const sounds = useSounds()
  function findFirstUnread() {
    const index = items.findIndex(({ score }) => score == null)
    return Math.max(index, 0)
  }
  const index = shallowRef(findFirstUnread())
  const item = computed(() => reactive(items)[index.value])
  const step = shallowRef<Step>(1)
  /** Whether "再试一次" is shown: for a moment after each poor reading. */
  const showsTryAgain = shallowRef(false)
  let attempts = 0
  let nextStepTimer: ReturnType<typeof page.after> | undefined
  let tryAgainTimer: ReturnType<typeof page.after>

  const reading = useReadAloud({
    item: () => item.value,
    text: refTextOf,
    startMessage: withPronunciation,
    enabled: () => items.length > 0,
    fallback: false,
    asksForMicrophone: true,
    readsUnsigned: true,
    onRecord() {
      pauseVideo()
      sounds.stop()
    },
    onScore(score, readItem) {
      readItem.score = score
      const isDone = ++attempts >= MAX_ATTEMPTS || score >= MIN_GOOD_SCORE
      playEvaluationAudio(score)
      if (isDone) scheduleNextStep()
    },
  })
  const isRecording = () => reading.step === 'starting' || reading.isRead

  /* Sounds */

  function play(path: string, name?: string) {
    if (path) pauseVideo()
    void sounds.play(path, { name })
  }

  function playDemoAudio() {
    if (item.value?.audioPath) play(item.value.audioPath, 'model')
  }

  async function playLatestRecording() {
    if (!reading.latestRecordingPath) return toast(READ_FIRST)
    if ((await sounds.play(reading.latestRecordingPath, { name: 'own' })) === 'failed') toast('播放录音失败')
  }

  function playEvaluationAudio(score: number) {
    showsTryAgain.value = score < MIN_GOOD_SCORE
    void sounds.play(showsTryAgain.value ? clips.wrong : clips.right)
    clearTimeout(tryAgainTimer)
    tryAgainTimer = page.after(TRY_AGAIN_DURATION, () => (showsTryAgain.value = false))
  }

  /* Navigation */

  /** Opens step 3 after a short delay, unless the child opens another step or symbol, or records again, before that. */
  function scheduleNextStep() {
    if (step.value !== 2) return
    cancelNextStep()
    nextStepTimer = page.after(NEXT_STEP_DELAY, () => {
      nextStepTimer = undefined
      if (reading.step !== 'idle') return
      step.value = 3
      reading.latestRecordingPath = ''
    })
  }
  function cancelNextStep() {
    clearTimeout(nextStepTimer)
    nextStepTimer = undefined
  }
  watch([step, index], cancelNextStep, { flush: 'sync' })

  function changeStep(chosen: Step) {
    if (isRecording()) return toast(STILL_RECORDING)
    step.value = chosen
    if (chosen === 2) return play(item.value?.audioPath ?? '')
    // Resets only what is shown of the last attempt. If its score has not arrived yet, it still counts.
    reading.currentWordScore = null
    reading.latestRecordingPath = ''
    attempts = 0
    sounds.stop()
  }

  /** Called by "下一步" in step 2. Does nothing right after a good reading, as step 3 follows automatically. */
  function leaveReading() {
    const score = item.value?.score
    if (score && score < MIN_GOOD_SCORE) changeStep(3)
    else if (isRecording()) toast(STILL_RECORDING)
    else if (!score || !reading.latestRecordingPath) toast(READ_FIRST)
    // Without a timer, step 3 doesn't follow automatically: the child was recording again when it was due.
    else if (!nextStepTimer) changeStep(3)
  }

  function goTo(newIndex: number) {
    attempts = 0
    step.value = 1
    index.value = newIndex
  }

  return reactive({
    /** Called when newer scores have loaded: opens the first symbol without a score, unless the child has already touched the page. */
    resume: () => page.touched || goTo(findFirstUnread()),
    index,
    item,
    step,
    showsTryAgain,
    reading,
    sounds,
    changeStep,
    leaveReading,
    goToPreviousWord: () => (index.value ? goTo(index.value - 1) : toast('已经是第一个单词')),
    goToNextWord: () => (index.value < items.length - 1 ? goTo(index.value + 1) : finish()),
    play,
    playDemoAudio,
    playLatestRecording,
  })
}

export type Lesson = ReturnType<typeof useLesson>
