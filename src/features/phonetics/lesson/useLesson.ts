import { computed, reactive, shallowRef, watch } from 'vue'
import type { PhoneticItem } from '@/api/phonetic'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { clips, useSounds } from '@/shared/study/sounds'
import { refTextOf, withPronunciation } from './phonemes'

/** Study the symbol, read it aloud, hear it in words. */
export type Step = 1 | 2 | 3

const GOOD = 90
const MOST_ATTEMPTS = 3
const BEFORE_MOVING_ON = 800
const ASKED_FOR = 1000
const STILL_RECORDING = '正在录音中，请先完成跟读'
const READ_FIRST = '请先跟读'

interface LessonHandlers {
  /** Something else is about to be heard, or the child is. */
  pauseVideo: () => void
  /** The child has gone beyond the last symbol. */
  finish: () => void
}

/** The way through a group's symbols and the steps of each. Scores are written into `items`. */
export function useLesson(items: PhoneticItem[], { pauseVideo, finish }: LessonHandlers) {
  const page = usePage()
  const sounds = useSounds()
  function firstUnread() {
    const index = items.findIndex(({ score }) => score == null)
    return Math.max(index, 0)
  }
  const index = shallowRef(firstUnread())
  const item = computed(() => reactive(items)[index.value])
  const step = shallowRef<Step>(1)
  /** After a poor reading, unless the lesson moves on by itself. */
  const asksAgain = shallowRef(false)
  let attempts = 0
  let movingOn: ReturnType<typeof page.after> | undefined
  let asking: ReturnType<typeof page.after>

  const reading = useReadAloud({
    item: () => item.value,
    text: refTextOf,
    startMessage: withPronunciation,
    enabled: () => items.length > 0,
    fallback: false,
    asksForMicrophone: true,
    onRecord() {
      pauseVideo()
      sounds.stop()
    },
    onScore(score, read) {
      read.score = score
      const isDone = ++attempts >= MOST_ATTEMPTS || score >= GOOD
      playEvaluationAudio(score, isDone)
      if (isDone) moveOnSoon()
    },
  })
  const isRecording = () => reading.step === 'starting' || reading.isRead

  /* What is heard */

  function play(path: string, as?: string) {
    if (path) pauseVideo()
    void sounds.play(path, { name: as })
  }

  function playDemoAudio() {
    if (item.value?.audioPath) play(item.value.audioPath, 'model')
  }

  async function playLatestRecording() {
    if (!reading.latestRecordingPath) return toast(READ_FIRST)
    if ((await sounds.play(reading.latestRecordingPath, { name: 'own' })) === 'failed') toast('播放录音失败')
  }

  function playEvaluationAudio(score: number, isDone: boolean) {
    void sounds.play(score < GOOD ? clips.wrong : clips.right)
    asksAgain.value = !isDone
    clearTimeout(asking)
    asking = page.after(ASKED_FOR, () => (asksAgain.value = false))
  }

  /* Where it goes */

  /** Only from the reading itself, and only if the child has done nothing else by then. */
  function moveOnSoon() {
    if (step.value !== 2) return
    stay()
    movingOn = page.after(BEFORE_MOVING_ON, () => {
      movingOn = undefined
      if (reading.step !== 'idle') return
      step.value = 3
      reading.latestRecordingPath = ''
    })
  }
  function stay() {
    clearTimeout(movingOn)
    movingOn = undefined
  }
  watch([step, index], stay, { flush: 'sync' })

  function changeStep(chosen: Step) {
    if (isRecording()) return toast(STILL_RECORDING)
    step.value = chosen
    if (chosen === 2) return play(item.value?.audioPath ?? '')
    // A score that is on its way still counts, so the attempt itself is left alone.
    reading.currentWordScore = null
    reading.latestRecordingPath = ''
    attempts = 0
    sounds.stop()
  }

  /** "下一步" of the reading. Right after a good one there is nothing to do: the lesson moves on by itself. */
  function leaveReading() {
    const score = item.value?.score
    if (score && score < GOOD) changeStep(3)
    else if (isRecording()) toast(STILL_RECORDING)
    else if (!score || !reading.latestRecordingPath) toast(READ_FIRST)
    // The child recorded once more instead, and that reading may have got no score.
    else if (!movingOn) changeStep(3)
  }

  function goTo(place: number) {
    attempts = 0
    step.value = 1
    index.value = place
  }

  return reactive({
    /** Newer scores have come. A child who is at work stays there. */
    resume: () => page.touched || goTo(firstUnread()),
    index,
    item,
    step,
    asksAgain,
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
