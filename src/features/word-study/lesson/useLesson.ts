import { computed, shallowReactive, shallowRef } from 'vue'
import type { PronunciationMode, WordPronunciation } from '@/api/wordGroupRecord'
import { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { shuffle } from '@/shared/study/shuffle'
import { pronunciationOf } from '@/shared/study/pronunciation'
import { finishWord, progressOf, startQueue, type WordQueue } from './queue'

/** 1: read the word aloud; 2: choose its meaning; 3: spell it. */
export type Step = 1 | 2 | 3

/** The child's attempt at a word, through all steps. After a wrong answer, the word comes again, as a new attempt. */
const startAttempt = (word: WordPronunciation, mode: PronunciationMode) => {
  const pronunciation = pronunciationOf(word, mode)
  return shallowReactive({
    word,
    pronunciation,
    /** The indexes of the chunks, in the shuffled order in which the spelling step offers them. */
    chunkOrder: shuffle([...pronunciation.chunks.keys()]),
    currentWordHasError: false,
    currentWordWrongCount: 0,
    /** All steps are done, but the result is still shown before the next word. */
    isDone: false,
  })
}
export type WordAttempt = ReturnType<typeof startAttempt>

let turnCount = 0

/** One step of an attempt. Its timers end with it, so that they can't affect the next step or word. */
export class Turn extends Lifetime {
  readonly id = ++turnCount
  /** How often the child has read the word aloud and got a score. */
  recordingCount = 0

  constructor(
    readonly attempt: WordAttempt,
    readonly step: Step,
    /** The step begins without playing the word. */
    readonly quiet = false,
  ) {
    super()
  }
}

/** Runs a lesson: shows each word in its steps. Calls `onDone` after the last word. */
export function useLesson(mode: PronunciationMode, onDone: () => void) {
  const page = usePage()
  const queue = shallowRef(startQueue([]))
  const turn = shallowRef<Turn>()
  const progress = computed(() => progressOf(queue.value))

  function setTurn(next: Turn | undefined) {
    turn.value?.end()
    turn.value = next
  }
  page.atEnd(() => turn.value?.end())

  /** Returns the queue. A word whose result is still shown already counts as finished. */
  function getLatestQueue() {
    const attempt = turn.value?.attempt
    return attempt?.isDone ? finishWord(queue.value, attempt.currentWordHasError) : queue.value
  }
  // After the last word, the lesson ends at once if the page is hidden: the phone may close the app.
  page.onHide(() => turn.value && !getLatestQueue().remaining.length && showNextWord(getLatestQueue()))

  function showNextWord(next: WordQueue) {
    queue.value = next
    const word = next.remaining[0]
    if (!word) {
      setTurn(undefined)
      if (next.total) onDone()
      return
    }
    const attempt = startAttempt(word, mode)
    // A word with chunks begins with step 1. A word without chunks begins with the step that is open, unless that is step 3, which such
    // a word doesn't have.
    const lastStep = turn.value?.step ?? 1
    setTurn(new Turn(attempt, attempt.pronunciation.chunks.length || lastStep === 3 ? 1 : lastStep))
  }

  return {
    queue,
    turn,
    progress,
    getLatestQueue,
    initWordList: (words: readonly WordPronunciation[]) => showNextWord(startQueue(words)),
    async finishCurrentWordSuccess() {
      const finishedTurn = turn.value
      await page.attention()
      if (finishedTurn?.alive) showNextWord(finishWord(queue.value, finishedTurn.attempt.currentWordHasError))
    },
    /** A skipped word counts as done. */
    skipToNextWord: () => showNextWord(finishWord(queue.value, false)),
    async changeStep(step: Step, { quiet = false } = {}) {
      await page.attention()
      const current = turn.value
      if (current && current.step !== step && !current.attempt.isDone) setTurn(new Turn(current.attempt, step, quiet))
    },
  }
}

export type Lesson = ReturnType<typeof useLesson>
