/*
 * Runs the listening test on top of a `WordRun`, which holds the current word and passes on the
 * results. Each new word clears the choice, starts the countdown and plays the recording. A tap or
 * the end of the countdown then sends a verdict or gives the word up, and the run moves on, which
 * begins the next word.
 */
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

/** The listening test: the child hears a word and has ten seconds to choose its meaning. */
export function useListeningTest(run: WordRun) {
  const sounds = useSounds({ whenHidden: 'pause' })
  // Read once, so a later change of the setting does not affect this test.
  const accent = pronunciationMode.value
  const recording = computed(() => recordingOf(run.word, accent))
  /** The index of the chosen meaning. */
  const chosenIndex = shallowRef(NONE)
  const secondsLeft = shallowRef(SECONDS_FOR_A_WORD)
  const countdown = useVisibleTimer(() => {
    if (--secondsLeft.value > 0) return
    if (chosenIndex.value === NONE) wontBtn()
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
    chosenIndex.value = index
  }

  function handleSubmit() {
    if (!run.word) return
    // Without a choice the index is -1, which finds no meaning.
    const meaning = run.word.paraphraseVoList?.[chosenIndex.value]
    if (!meaning) return toast('请先选择答案')
    // Stop before `moveOn`: the sync watcher can start the countdown of the next word within that
    // call, and a later stop would end it.
    countdown.stop()
    run.emitScoreResult(judgeMeaning(meaning))
    run.moveOn()
  }

  function wontBtn() {
    countdown.stop()
    run.giveUp()
  }

  function beginWord() {
    chosenIndex.value = NONE
    // If the first word has no recording, it has no time limit.
    if (recording.value || run.index > 0) startCountdown()
    playWord()
  }

  watch(() => run.word, beginWord, { immediate: true, flush: 'sync' })

  return { accent, chosenIndex, secondsLeft, sounds, playWord, handleParaphraseClick, handleSubmit, wontBtn }
}
