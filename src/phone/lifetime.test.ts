/*
 * Runs a `Lifetime` on a fake clock and logs which timers and endings act before and after its
 * end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Lifetime } from './lifetime'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('nothing that was started acts after the end', async () => {
  const life = new Lifetime()
  const acted: string[] = []
  life.after(10, () => acted.push('early'))
  life.after(50, () => acted.push('late'))
  life.every(10, () => acted.push('tick'))
  void life.pause(50).then(() => acted.push('paused'))
  life.atEnd(() => acted.push('end'))
  const takeBack = life.atEnd(() => acted.push('taken back'))
  takeBack()

  // At 25 ms the 10 ms timer has fired once and the interval twice, while both 50 ms waits are
  // still open.
  await vi.advanceTimersByTimeAsync(25)
  life.end()
  // The second call must not run the endings again, so "end" is logged once.
  life.end()
  await vi.advanceTimersByTimeAsync(1000)
  expect(acted).toEqual(['early', 'tick', 'tick', 'end'])
})

test('what is started after the end stops at once', async () => {
  const life = new Lifetime()
  life.end()
  const acted = vi.fn()
  life.after(1, acted)
  life.every(1, acted)
  await vi.advanceTimersByTimeAsync(100)
  expect(acted).not.toHaveBeenCalled()
  const ending = vi.fn()
  life.atEnd(ending)
  // No clock step is needed, as `atEnd` calls it at once.
  expect(ending).toHaveBeenCalledOnce()
})
