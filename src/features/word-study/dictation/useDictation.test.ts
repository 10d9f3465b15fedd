/*
 * Drives `useDictation` through a page with fake timers, to see when the next word comes and when
 * the dictation ends. `scene` builds the page, and its `write` and `show` stand for the child's
 * typing and for the page being hidden or shown.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { onShownPage } from '@/phone/testing'
import { KEY } from '@/shared/keyboard/typing'
import type { Dictation } from './dictation'
import { useDictation } from './useDictation'

// Sounds end at once here, so no test waits for audio.
vi.mock('@/shared/study/sounds', () => ({ clips: {}, useSounds: () => ({ playing: '', play: async () => 'ended' }) }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function scene(names: string[], finish = vi.fn((_: Dictation) => {})) {
  const words = names.map((name) => ({ name }) as WordPronunciation)
  const { page, ...writing } = onShownPage(() => useDictation(words, finish))
  const show = (onTop: boolean) => {
    page.onTop.value = onTop
    page.refresh()
  }
  // Ends with Enter, so every call also checks the answer.
  const write = (text: string) => [...text, KEY.enter].forEach(writing.inputAnswer)
  return { page, writing, finish, show, write }
}

test('if the page is hidden after a right answer, the next word comes when it is shown again', async () => {
  const { writing, show, write } = scene(['cat', 'dog', 'pig'])
  write('cat')
  show(false)
  await vi.advanceTimersByTimeAsync(5000)
  expect(writing.word.value?.name).toBe('cat')
  show(true)
  await vi.advanceTimersByTimeAsync(5000)
  expect(writing.word.value?.name).toBe('dog')
  expect(writing.keyboardOpen.value).toBe(true)
})

// The wait of 1000 ms has long passed when `goOn` is called; the interruption alone holds the word
// back.
test('the next word waits while the child writes an error report, also if the page is hidden meanwhile', async () => {
  const { page, writing, show, write } = scene(['cat', 'dog', 'pig'])
  write('cat')
  const goOn = page.interrupt()
  await vi.advanceTimersByTimeAsync(5000)
  show(false)
  show(true)
  await vi.advanceTimersByTimeAsync(5000)
  expect(writing.word.value?.name).toBe('cat')
  goOn()
  await vi.advanceTimersByTimeAsync(5000)
  expect(writing.word.value?.name).toBe('dog')
})

// After the first check the step is 'right', so the second check returns before it can schedule
// another `finish`.
test('checking the last answer twice finishes the dictation once', async () => {
  const { writing, finish, write } = scene(['cat'])
  write('cat')
  await vi.advanceTimersByTimeAsync(1000)
  writing.checkAnswer()
  await vi.advanceTimersByTimeAsync(3000)
  expect(finish).toHaveBeenCalledTimes(1)
})

// No timer is advanced here: hiding the page has to trigger `finish` by itself.
test('the dictation is finished at once if the page is hidden after the last word, also during an error report', () => {
  const { page, finish, show, write } = scene(['cat'])
  write('cat')
  page.interrupt()
  show(false)
  expect(finish).toHaveBeenCalledTimes(1)
})

test('the keyboard returns to small letters after the symbols and after each answer', () => {
  const { writing, write } = scene(['cat'])
  const keys = () => [writing.upper.value, writing.symbols.value]
  const press = (...codes: string[]) => codes.forEach(writing.inputAnswer)
  press(KEY.upper, KEY.symbols)
  expect(keys()).toEqual([true, true])
  press(KEY.letters)
  expect(keys()).toEqual([false, false])
  press(KEY.upper)
  // "x" is a wrong answer, which leaves the step 'writing'. The "a" pressed below is therefore
  // ignored, and the text remains "x".
  write('x')
  expect(keys()).toEqual([false, false])
  press('a')
  expect(writing.dictation.value.answer.text).toBe('x')
})
