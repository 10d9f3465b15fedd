import { onScopeDispose, shallowRef, watch } from 'vue'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSounds } from '@/shared/study/sounds'
import { judgeSpelling } from './answers'
import { recordingOf } from './recordings'
import type { WordRun } from './useWordRun'

const TIME_FOR_A_WORD = 60_000
const BRITISH = 1

/** Each word is heard and typed within a minute. */
export function useDictationTest(run: WordRun) {
  const page = usePage()
  const sounds = useSounds()
  const typed = shallowRef('')
  const seconds = shallowRef(0)
  let count: ReturnType<typeof page.every>
  let timeOut: ReturnType<typeof page.after>

  function startAnswerTimer() {
    clearInterval(count)
    seconds.value = 0
    count = page.every(1000, () => seconds.value++)
  }

  const stopAutoSwitchTimer = () => clearTimeout(timeOut)

  function startAutoSwitchTimer() {
    stopAutoSwitchTimer()
    timeOut = page.after(TIME_FOR_A_WORD, wontBtn)
  }

  function openvoece() {
    const recording = recordingOf(run.word, BRITISH)
    if (recording) void sounds.play(recording)
  }

  function handleSubmit() {
    if (!run.word) return
    if (!typed.value.trim()) return toast('请输入单词')
    stopAutoSwitchTimer()
    run.emitScoreResult(judgeSpelling(typed.value, run.word.wordName))
    run.moveOn('已完成所有单词')
  }

  function wontBtn() {
    if (!run.word) return
    stopAutoSwitchTimer()
    run.giveUp({ userAnswer: '' })
  }

  function beginWord() {
    typed.value = ''
    startAnswerTimer()
    startAutoSwitchTimer()
  }

  function cleanup() {
    clearInterval(count)
    stopAutoSwitchTimer()
  }

  // The first word's minute runs while the words are still on their way.
  watch(() => run.position, beginWord, { immediate: true, flush: 'sync' })
  watch(() => run.word, openvoece, { immediate: true })
  onScopeDispose(cleanup)

  return { typed, seconds, sounds, openvoece, handleSubmit, wontBtn }
}
