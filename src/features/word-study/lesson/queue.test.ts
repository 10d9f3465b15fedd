/*
 * Checks in which order words come up, when they count as done, and what progress is shown, by
 * passing each returned queue on to the next `finishWord`.
 */
import { expect, test } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { finishWord, progressOf, startQueue } from './queue'

const words = (names: string) => [...names].map((name, index) => ({ id: index + 1, name }) as WordPronunciation)
const names = (queue: ReturnType<typeof startQueue>) => queue.remaining.map(({ name }) => name).join('')

// A missed word returns after the next two, or at the end if fewer are left.
test.each([
  { remaining: 'abcd', then: 'bcad' },
  { remaining: 'abc', then: 'bca' },
  { remaining: 'ab', then: 'ba' },
  { remaining: 'a', then: 'a' },
])('a wrong answer to the first word of "$remaining" leads to "$then"', ({ remaining, then }) => {
  const queue = finishWord(startQueue(words(remaining)), true)
  expect(names(queue)).toBe(then)
  expect(queue.done).toEqual([])
})

test('words are done in the order of the right answers', () => {
  let queue = startQueue(words('abc'))
  expect(progressOf(queue)).toMatchObject({ position: 1, total: 3 })
  // Missing a gives bca; then b, c and a are right, so the ids are done as 2, 3, 1.
  for (const wrong of [true, false, false, false]) queue = finishWord(queue, wrong)
  expect(queue).toMatchObject({ remaining: [], done: [2, 3, 1] })
  // The position stops at the total instead of reaching 4 of 3.
  expect(progressOf(queue)).toEqual({ position: 3, total: 3, percent: 100 })
})

test('words with the same id can be finished', () => {
  const same = words('ab').map((word) => ({ ...word, id: 7 }))
  const queue = finishWord(finishWord(startQueue(same), false), false)
  expect(queue).toMatchObject({ remaining: [], done: [7] })
})

test('a list without words has no progress', () => {
  // Dividing 0 by 0 would give NaN, so the empty list needs its own answer.
  expect(progressOf(startQueue([]))).toEqual({ position: 0, total: 0, percent: 0 })
})
