/*
 * Counts the retries under a fake clock while every request fails.
 */
import { expect, test, vi } from 'vitest'
import { Lifetime } from './lifetime'
import { retryPicture } from './retryPicture'

test('each picture of a lesson is soon asked for again, one that is missing ever more seldom, and none that has gone', () => {
  vi.useFakeTimers()
  const place = document.body.appendChild(new Image())
  const page = new Lifetime()
  place.addEventListener('error', (event) => retryPicture(event, page))
  const asked: string[] = []
  // Assignments are only noted, so nothing loads and the test alone decides when a picture fails.
  Object.defineProperty(place, 'src', { get: () => asked.at(-1), set: (src: string) => asked.push(src) })
  const fail = (src: string) => {
    place.src = src
    place.dispatchEvent(new Event('error'))
  }
  /** Returns how often the picture is requested within `seconds` if every request fails. */
  function triesWithin(seconds: number) {
    const before = asked.length
    for (let tried = before; seconds--; tried = asked.length) {
      vi.advanceTimersByTime(1000)
      if (asked.length > tried) place.dispatchEvent(new Event('error'))
    }
    return asked.length - before
  }
  fail('1.png')
  // Delays of 1, 2, 4 and so on put try n at 2^n - 1 seconds: the 11th comes at 2047, the 12th
  // would come at 4095.
  expect(triesWithin(3600)).toBe(11)
  fail('2.png')
  // Another address starts again with a delay of one second.
  expect(triesWithin(1)).toBe(1)
  place.remove()
  expect(triesWithin(3600)).toBe(0)
  vi.useRealTimers()
})
