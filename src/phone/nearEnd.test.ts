/*
 * Checks when `nearEnd` calls its callback, with plain objects that hold just the three numbers it
 * reads from an element.
 */
import { expect, test, vi } from 'vitest'
import { nearEnd } from './nearEnd'

/** A box of 500 pixels, scrolled to its end. */
const atEnd = (scrollHeight: number) => ({ scrollHeight, clientHeight: 500, scrollTop: scrollHeight - 500 })

test('an end counts once, and again when the box has scrolled away, or has changed or been replaced', async () => {
  const reached = vi.fn()
  const look = nearEnd(reached, 100)
  const box = atEnd(2000)
  const other = atEnd(3000)
  const counts = []
  for (const [scrolled, state] of [
    [box, { scrollTop: 1399 }],
    [box, { scrollTop: 1400 }],
    [box, atEnd(2000)],
    [box, atEnd(3000)],
    [other, {}],
    [box, { scrollTop: 0 }],
    [box, atEnd(3000)],
    [box, atEnd(2000)],
    [box, { clientHeight: 0, scrollHeight: 0 }],
  ] as const) {
    // `Object.assign` changes the same object, so the height remembered for it still counts. At
    // 1399, 2000 - 1399 - 500 = 101 pixels are left, one too many; at 1400 it is exactly 100,
    // which is enough.
    await look(Object.assign(scrolled, state) as Element)
    counts.push(reached.mock.calls.length)
  }
  expect(counts).toEqual([0, 1, 1, 2, 3, 3, 4, 5, 5])
})

test('while the rows that were added end in sight, more follow, until none come', async () => {
  const box = atEnd(600)
  const answers = [true, true, false]
  const reached = vi.fn(async () => answers.shift())
  // The height stays 600, so the repeated calls depend on `anew`.
  await nearEnd(reached)(box as Element)
  expect(reached).toHaveBeenCalledTimes(3)

  answers.push(true, true)
  await nearEnd(async () => {
    // Now 1000 - 100 - 500 = 400 pixels are left, more than the default 50: one answer stays
    // unused.
    box.scrollHeight += 400
    return answers.shift()
  })(box as Element)
  expect(answers).toHaveLength(1)
})
