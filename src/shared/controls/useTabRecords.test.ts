import { expect, test } from 'vitest'
import { useTabRecords } from './useTabRecords'

test("the earlier tab's record stays while the next one loads, and goes when nothing comes", async () => {
  let isOnline = true
  const ranking = useTabRecords(['today', 'yesterday'], async (day) => {
    if (!isOnline) throw new Error('offline')
    return day
  })
  await ranking.reload()
  expect(ranking.data).toBe('today')
  isOnline = false
  const chosen = ranking.choose(1)
  expect([ranking.index, ranking.data]).toEqual([1, 'today'])
  await chosen
  expect([ranking.data, ranking.state]).toEqual([undefined, 'failed'])
  await ranking.choose(0)
  expect(ranking.data).toBe('today')
})
