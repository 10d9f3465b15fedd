/*
 * Connects the pure state functions of the dictation to a page, its sounds and its keyboard. Keys
 * arrive at `inputAnswer`, which edits the answer or has it checked. A right answer leads on to
 * the next word after a pause, or to `finish` after the last; a wrong one stays until the caller
 * opens the analysis or lets the child write again.
 */
import { computed, shallowRef } from 'vue'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { clips, useSounds } from '@/shared/study/sounds'
import { KEY } from '@/shared/keyboard/typing'
import { pronunciationOf } from '@/shared/study/pronunciation'
import { check, moveCursor, nextWord, openAnalysis, startDictation, typeKey, writeAgain, type Dictation } from './dictation'

/** How long a right answer is shown before the next word. */
const RESULT_DURATION = 1000

/** Runs a dictation: plays the words and handles the keys. Calls `finish` after the last word. */
export function useDictation(words: readonly WordPronunciation[], finish: (dictation: Dictation) => void) {
  const page = usePage()
  // Kept apart from `effects`, because `speaking` must not react to the clips for right and wrong.
  const voice = useSounds()
  const effects = useSounds()
  // Read once, so the accent stays the same for the whole dictation.
  const accent = pronunciationMode.value

  // Shallow: the state has to be replaced as a whole, since changing a field inside it would
  // update nothing.
  const dictation = shallowRef(startDictation())
  const focused = shallowRef(false)
  const upper = shallowRef(false)
  const symbols = shallowRef(false)
  const word = computed(() => words[dictation.value.index])
  const pronunciation = computed(() => word.value && pronunciationOf(word.value, accent))
  const canInput = computed(() => dictation.value.step === 'writing')

  async function speak(address?: string) {
    const audio = address || pronunciation.value?.audio
    if (audio) await voice.play(audio)
  }

  function checkAnswer() {
    upper.value = symbols.value = false
    // Without this guard, a second check of a right answer would schedule a second `advance` and
    // skip a word.
    if (!canInput.value || !word.value) return
    dictation.value = check(dictation.value, word.value.name)
    focused.value = false
    const right = dictation.value.step === 'right'
    void effects.play(right ? clips.right : clips.wrong)
    if (!right) return
    // With three words, index 2 takes this branch. `atLatest` also fires when the page is hidden,
    // so a completed dictation isn't lost; `after` may wait, as more words follow.
    if (dictation.value.index === words.length - 1) page.atLatest(RESULT_DURATION, () => finish(dictation.value))
    else page.after(RESULT_DURATION, advance)
  }

  async function advance() {
    // Holds the next word back while the page is hidden or interrupted, so that it isn't played
    // unheard.
    await page.attention()
    dictation.value = nextWord(dictation.value)
    focused.value = true
    await speak()
  }

  page.onReady(() => {
    focused.value = true
    void speak()
  })

  return {
    dictation,
    word,
    pronunciation,
    focused,
    upper,
    symbols,
    keyboardOpen: computed(() => canInput.value && focused.value),
    /** The word, or one of its examples or chunks, is being played. */
    speaking: computed(() => voice.playing !== ''),
    speak,
    checkAnswer,

    inputAnswer(code: string) {
      // Keys count only while the keyboard is open, the same condition as `keyboardOpen`.
      if (!canInput.value || !focused.value) return
      if (code === KEY.symbols) symbols.value = true
      else if (code === KEY.letters) symbols.value = upper.value = false
      else if (code === KEY.upper) upper.value = !upper.value
      else if (code === KEY.enter) checkAnswer()
      else dictation.value = typeKey(dictation.value, code)
    },

    /** Moves the cursor to the letter that the child has tapped. */
    tapAnswer(cursor: number) {
      dictation.value = moveCursor(dictation.value, cursor)
      if (canInput.value) focused.value = true
    },

    openAnalysis() {
      // Calls the imported function, not this method. It empties the answer, so the word is typed
      // afresh after the analysis.
      dictation.value = openAnalysis(dictation.value)
      void speak()
    },
    // `focused` is still false after a check, so the keyboard stays closed until the child taps
    // the answer or the caller sets it.
    writeAgain: () => void (dictation.value = writeAgain(dictation.value)),
  }
}
