import { computed, reactive } from 'vue'
import type { UnitTestAnswer, UnitTestWord } from '@/api/unitTest'
import { toast } from '@/phone/screen'
import type { Verdict } from './answers'

/* What the three tests have in common. */

export interface TestProps {
  /** Empty until the words have come. */
  wordTestVOList?: UnitTestWord[]
}

export type TestEvents = { scored: [answer: UnitTestAnswer]; submit: [] }
type TestEmit = ((event: 'scored', answer: UnitTestAnswer) => void) & ((event: 'submit') => void)

export const LAST_WORD = '最后一个了'

export type WordRun = ReturnType<typeof useWordRun>

/** Goes through the words once and stays on the last. While there is no word, nothing is judged or submitted. */
export function useWordRun(props: TestProps, emit: TestEmit) {
  const words = computed(() => (Array.isArray(props.wordTestVOList) ? props.wordTestVOList : []))

  const run = reactive({
    position: 0,
    total: computed(() => words.value.length),
    word: computed((): UnitTestWord | undefined => words.value[run.position]),
    isLast: computed((): boolean => run.position >= words.value.length - 1),

    emitScoreResult(verdict: Verdict) {
      if (run.word) emit('scored', { wordId: run.word.wordId, ...verdict })
    },

    /** To the next word; after the last, the test is handed in with these closing words. */
    moveOn(closing = '') {
      if (!run.word) return
      if (!run.isLast) return void run.position++
      if (closing) toast(closing)
      emit('submit')
    },

    /** "我不会", with what the test stores in place of an answer. */
    giveUp(nothing: Omit<Verdict, 'isTrue'> = {}) {
      run.emitScoreResult({ isTrue: 0, ...nothing })
      run.moveOn(LAST_WORD)
    },
  })
  return run
}
