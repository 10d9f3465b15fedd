import { computed, reactive } from 'vue'
import type { UnitTestAnswer, UnitTestWord } from '@/api/unitTest'
import { toast } from '@/phone/screen'
import type { Verdict } from './answers'

/* The code that the pronunciation test, the dictation test and the listening test share. */

export interface TestProps {
  /** Undefined until the words have loaded. */
  wordTestVOList?: UnitTestWord[]
  /** Whether `HandInCard` is shown in place of the test. */
  isCovered?: boolean
}

export type TestEvents = { scored: [answer: UnitTestAnswer]; submit: [] }
type TestEmit = ((event: 'scored', answer: UnitTestAnswer) => void) & ((event: 'submit') => void)

export const LAST_WORD = '最后一个了'

export type WordRun = ReturnType<typeof useWordRun>

/** Leads through the words of a test, and emits the results. Does nothing until the words have loaded. */
export function useWordRun(props: TestProps, emit: TestEmit) {
  const words = computed(() => (Array.isArray(props.wordTestVOList) ? props.wordTestVOList : []))

  const run = reactive({
    index: 0,
    total: computed(() => words.value.length),
    word: computed((): UnitTestWord | undefined => words.value[run.index]),
    isLast: computed((): boolean => run.index >= words.value.length - 1),

    emitScoreResult(verdict: Verdict) {
      if (run.word) emit('scored', { wordId: run.word.wordId, ...verdict })
    },

    /** Shows the next word. After the last one, shows a toast with `endText` and hands in the test. */
    moveOn(endText = '') {
      if (!run.word) return
      if (!run.isLast) return void run.index++
      if (endText) toast(endText)
      emit('submit')
    },

    /** Counts the word as wrong and goes on. `emptyAnswer` has the other fields that the test sends with each answer. */
    giveUp(emptyAnswer: Omit<Verdict, 'isTrue'> = {}) {
      run.emitScoreResult({ isTrue: 0, ...emptyAnswer })
      run.moveOn(LAST_WORD)
    },
  })
  return run
}
