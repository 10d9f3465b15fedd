import { shallowRef, watch } from 'vue'
import { toast } from '@/phone/screen'
import { useSounds } from '@/shared/study/sounds'
import { useVisibleTimer } from '@/shared/time/useVisibleTimer'
import { judgeSpelling } from './answers'
import { recordingOf } from './recordings'
import type { WordRun } from './useWordRun'

const SECONDS_FOR_A_WORD = 60
const BRITISH = 1

/** The dictation test: the child hears a word and has a minute to type it. */
export function useDictationTest(run: WordRun) {
  const sounds = useSounds({ whenHidden: 'pause' })
  const typed = shallowRef('')
  const seconds = shallowRef(0)
  /** Whether the current word is answered. The clock goes on after the last word, and must not hand in the test again. */
  let isAnswered = false
  const clock = useVisibleTimer(() => {
    if (++seconds.value === SECONDS_FOR_A_WORD && !isAnswered) wontBtn()
  })

  function playWord() {
    const recording = recordingOf(run.word, BRITISH)
    if (recording) void sounds.play(recording)
  }

  function handleSubmit() {
    if (!run.word) return
    if (!typed.value.trim()) return toast('请输入单词')
    isAnswered = true
    run.emitScoreResult(judgeSpelling(typed.value, run.word.wordName))
    run.moveOn('已完成所有单词')
  }

  function wontBtn() {
    if (!run.word) return
    isAnswered = true
    run.giveUp({ userAnswer: '' })
  }

  function beginWord() {
    typed.value = ''
    seconds.value = 0
    isAnswered = false
    clock.start()
  }

  // The minute of the first word begins even before the words have loaded.
  watch(() => run.index, beginWord, { immediate: true, flush: 'sync' })
  watch(() => run.word, playWord, { immediate: true })

  return { typed, seconds, sounds, playWord, handleSubmit, wontBtn }
}
