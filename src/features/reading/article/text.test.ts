/*
 * Checks how English lines are split for display and which sentence is highlighted at a given
 * time.
 */
import { expect, test } from 'vitest'
import type { AiSentence } from '@/api/aiReading'
import { sentenceStartingAt, splitWithPunctuation } from './text'

// A word consists of ASCII letters, so é stands alone and, not being punctuation, gets a space
// before it.
test.each([
  ['Hello,   world!', 'Hello|,| world|!'],
  ["I don't know a well-known (cat)", "I| don't| know| a| well-known|(| cat|)"],
  ['café —', 'caf| é|—'],
  [undefined, ''],
])('"%s" is split into words and punctuation marks', (line, drawn) => {
  expect(
    splitWithPunctuation(line)
      .map(({ text, gap }) => (gap ? ` ${text}` : text))
      .join('|'),
  ).toBe(drawn)
})

const paragraph = (...starts: number[]) => ({ id: 0, sentences: starts.map((englishStartTime) => ({ englishStartTime }) as AiSentence) })

// At 1500 ms, the start at 2000 is exactly 500 away, which is too far. A start of 0 never matches.
test.each([
  [100, undefined],
  [1500, undefined],
  [1900, 2000],
  [4100, 4200],
])('at %i ms, the sentence that starts at %s is highlighted', (ms, start) => {
  expect(sentenceStartingAt([paragraph(0, 2000, 2100, 4000), paragraph(4200)], ms)?.englishStartTime).toBe(start)
})
