import { computed, shallowRef, watch } from 'vue'
import { toast } from '@/phone/screen'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { useSounds } from '@/shared/study/sounds'
import { useVisibleTimer } from '@/shared/time/useVisibleTimer'
import { judgeMeaning } from './answers'
import { recordingOf } from './recordings'
import type { WordRun } from './useWordRun'

const SECONDS_FOR_A_WORD = 10
const NONE = -1

/** Each word is heard and its meaning picked within ten seconds. */
export function useListeningTest(run: WordRun) {
  const sounds = useSounds({ whenHidden: 'pause' })
  const accent = pronunciationMode.value
  const recording = computed(() => recordingOf(run.word, accent))
  /** Its place among the word's meanings. */
  const picked = shallowRef(NONE)
  const secondsLeft = shallowRef(SECONDS_FOR_A_WORD)
  const countdown = useVisibleTimer(() => {
    if (--secondsLeft.value > 0) return
    if (picked.value === NONE) wontBtn()
    else handleSubmit()
  })

  function startCountdown() {
    secondsLeft.value = SECONDS_FOR_A_WORD
    countdown.start()
  }

  function playWord() {
    if (recording.value) void sounds.play(recording.value)
  }

  function handleParaphraseClick(index: number) {
    picked.value = index
  }

  function handleSubmit() {
    if (!run.word) return
    const meaning = run.word.paraphraseVoList?.[picked.value]
    if (!meaning) return toast('请先选择答案')
    countdown.stop()
    run.emitScoreResult(judgeMeaning(meaning))
    run.moveOn()
  }

  function wontBtn() {
    countdown.stop()
    run.giveUp()
  }

  function beginWord() {
    picked.value = NONE
    // Time begins with the first sound: a silent first word may take as long as it likes.
    if (recording.value || run.position > 0) startCountdown()
    playWord()
  }

  watch(() => run.word, beginWord, { immediate: true, flush: 'sync' })

  return { accent, picked, secondsLeft, sounds, playWord, handleParaphraseClick, handleSubmit, wontBtn }
}
