import { computed, shallowRef } from 'vue'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { clips, useSounds } from '@/shared/study/sounds'
import { KEY } from '@/shared/keyboard/typing'
import { pronunciationOf } from '@/shared/study/pronunciation'
import { analyse, check, nextWord, putCursor, startDictation, type, writeAgain, type Dictation } from './dictation'

/** A right answer is seen for a moment before the next word comes. */
const SEEN_FOR = 1000

/** Takes the child through the words; `finish` follows the last one. */
export function useDictation(words: readonly WordPronunciation[], finish: (dictation: Dictation) => void) {
  const page = usePage()
  const voice = useSounds()
  const effects = useSounds()
  const accent = pronunciationMode.value

  const dictation = shallowRef(startDictation())
  const focused = shallowRef(false)
  const upper = shallowRef(false)
  const symbols = shallowRef(false)
  const word = computed(() => words[dictation.value.index])
  const said = computed(() => word.value && pronunciationOf(word.value, accent))
  const canInput = computed(() => dictation.value.step === 'writing')

  async function speak(address?: string) {
    const audio = address || said.value?.audio
    if (audio) await voice.play(audio)
  }

  function checkAnswer() {
    upper.value = symbols.value = false
    if (!canInput.value || !word.value) return
    dictation.value = check(dictation.value, word.value.name)
    focused.value = false
    const right = dictation.value.step === 'right'
    void effects.play(right ? clips.right : clips.wrong)
    if (!right) return
    if (dictation.value.index === words.length - 1) page.atLatest(SEEN_FOR, () => finish(dictation.value))
    else page.after(SEEN_FOR, advance)
  }

  async function advance() {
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
    said,
    focused,
    upper,
    symbols,
    keyboardOpen: computed(() => canInput.value && focused.value),
    /** Is the word, or something else of it, heard now? */
    speaking: computed(() => voice.playing !== ''),
    speak,
    checkAnswer,

    inputAnswer(code: string) {
      if (!canInput.value || !focused.value) return
      if (code === KEY.symbols) symbols.value = true
      else if (code === KEY.letters) symbols.value = upper.value = false
      else if (code === KEY.upper) upper.value = !upper.value
      else if (code === KEY.enter) checkAnswer()
      else dictation.value = type(dictation.value, code)
    },

    /** A tap on the answer puts the cursor there. */
    tapAnswer(cursor: number) {
      dictation.value = putCursor(dictation.value, cursor)
      if (canInput.value) focused.value = true
    },

    analyse() {
      dictation.value = analyse(dictation.value)
      void speak()
    },
    writeAgain: () => void (dictation.value = writeAgain(dictation.value)),
  }
}
