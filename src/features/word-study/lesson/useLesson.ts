import { computed, shallowReactive, shallowRef } from 'vue'
import type { PronunciationMode, WordPronunciation } from '@/api/wordGroupRecord'
import { Lifetime } from '@/phone/lifetime'
import { usePage } from '@/phone/pages'
import { shuffle } from '@/shared/study/shuffle'
import { pronunciationOf } from '@/shared/study/pronunciation'
import { finishWord, progressOf, startQueue, type WordQueue } from './queue'

/** Read aloud, choose the meaning, spell. */
export type Step = 1 | 2 | 3

/** A word's time on screen, from when it becomes current until it is finished. */
const visitOf = (word: WordPronunciation, mode: PronunciationMode) => {
  const said = pronunciationOf(word, mode)
  return shallowReactive({
    word,
    said,
    /** The order in which the chunks are offered. */
    offered: shuffle([...said.chunks.keys()]),
    currentWordHasError: false,
    currentWordWrongCount: 0,
    /** Nothing is left to do for it: the next word follows the applause. */
    isDone: false,
  })
}
export type Visit = ReturnType<typeof visitOf>

let turns = 0

/** One step of one word. What it starts ends with it, so that nothing of it reaches the next. */
export class Turn extends Lifetime {
  readonly id = ++turns
  /** Scores that the child's reading got. */
  recordingCount = 0

  constructor(
    readonly visit: Visit,
    readonly step: Step,
    /** The word is not spoken when the step begins. */
    readonly quiet = false,
  ) {
    super()
  }
}

/** Takes the child through a list of words; `onDone` follows the last of them. */
export function useLesson(mode: PronunciationMode, onDone: () => void) {
  const page = usePage()
  const queue = shallowRef(startQueue([]))
  const turn = shallowRef<Turn>()
  const progress = computed(() => progressOf(queue.value))

  function take(next: Turn | undefined) {
    turn.value?.end()
    turn.value = next
  }
  page.atEnd(() => turn.value?.end())

  /** How far the child has come, with the word that still has its applause. */
  function reached() {
    const visit = turn.value?.visit
    return visit?.isDone ? finishWord(queue.value, visit.currentWordHasError) : queue.value
  }
  // The phone may close the app now, or the child may have gone.
  page.onHide(() => turn.value && !reached().waiting.length && goOn(reached()))

  function goOn(next: WordQueue) {
    queue.value = next
    const word = next.waiting[0]
    if (!word) {
      take(undefined)
      if (next.total) onDone()
      return
    }
    const visit = visitOf(word, mode)
    // A word that is learned whole has nothing to spell.
    const last = turn.value?.step ?? 1
    take(new Turn(visit, visit.said.chunks.length || last === 3 ? 1 : last))
  }

  return {
    queue,
    turn,
    progress,
    reached,
    initWordList: (words: readonly WordPronunciation[]) => goOn(startQueue(words)),
    async finishCurrentWordSuccess() {
      const done = turn.value
      await page.attention()
      if (done?.alive) goOn(finishWord(queue.value, done.visit.currentWordHasError))
    },
    /** A skipped word counts as done. */
    skipToNextWord: () => goOn(finishWord(queue.value, false)),
    async changeStep(step: Step, { quiet = false } = {}) {
      await page.attention()
      const present = turn.value
      if (present && present.step !== step && !present.visit.isDone) take(new Turn(present.visit, step, quiet))
    },
  }
}

export type Lesson = ReturnType<typeof useLesson>
