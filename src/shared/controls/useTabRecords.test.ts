/*
 * Checks what a tab shows before and after its answer, with a `load` that can be made to fail.
 */
import { expect, test } from 'vitest'
import { useTabRecords } from './useTabRecords'

test("the previous tab's record is shown while the next one loads, and removed if that fails", async () => {
  let isOnline = true
  const ranking = useTabRecords(['today', 'yesterday'], async (day) => {
    if (!isOnline) throw new Error('offline')
    return day
  })
  await ranking.reload()
  expect(ranking.data).toBe('today')
  isOnline = false
  const chosen = ranking.choose(1)
  // The request is still pending here, so `data` falls back to its own last computed value,
  // 'today'.
  expect([ranking.index, ranking.data]).toEqual([1, 'today'])
  await chosen
  expect([ranking.data, ranking.state]).toEqual([undefined, 'failed'])
  // Still offline: this reload fails too, but the first tab's record keeps its data.
  await ranking.choose(0)
  expect(ranking.data).toBe('today')
})
