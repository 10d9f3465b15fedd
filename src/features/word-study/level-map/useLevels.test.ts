/*
 * Runs `useLevels` against mocked requests and checks which level counts as reached when a start
 * on the phone and a position from the server compete. Both tests load four levels, start the
 * third and then sync, and differ in whether the sync was requested before or after the start.
 * `startedLevel` is shared by the whole module, so the sync that ends the first test also clears
 * it for the second.
 */
import { expect, test, vi } from 'vitest'
import { findBookUnitWordGroup, selectNowGroup, type WordLevel } from '@/api/wordGroupRecord'
import { startLevel } from '../levels'
import { useLevels } from './useLevels'

vi.mock('@/api/bookUnit', () => ({ updateUnitStudyNow: async () => {} }))
vi.mock('@/api/wordGroupRecord', () => ({ findBookUnitWordGroup: vi.fn(), selectNowGroup: vi.fn() }))

test('the reached level is the one started last, until the server returns another; a tap alone does not change it', async () => {
  const list = [1, 2, 3, 4].map((groupId) => ({ groupId, unitId: 1, bookId: 7 }) as WordLevel)
  vi.mocked(findBookUnitWordGroup).mockResolvedValue({ list } as Awaited<ReturnType<typeof findBookUnitWordGroup>>)
  const answerPosition = (index: number) =>
    vi.mocked(selectNowGroup).mockResolvedValue({ wordGroupPage: 1, wordGroupPosition: index, syncPage: 0, syncPosition: 0 })
  const { current, findReachedLevel, loadAllGroupsByOnLoad, syncByOnShow } = useLevels()
  answerPosition(1)
  await loadAllGroupsByOnLoad(7)
  // Imitates a tap: `current` moves to level 2, while the stored position still names level 1.
  current.value = list[1]
  expect(findReachedLevel()?.groupId).toBe(1)
  // The button "下一关" also calls this. Its ids come from the address of a page, so they are texts.
  await startLevel({ bookId: '7', unitId: '1', groupId: '3' })
  expect(findReachedLevel()?.groupId).toBe(3)
  // This position is requested after the start, so it is the newer one: `setPosition` clears
  // `startedLevel`, and level 4 replaces level 3.
  answerPosition(4)
  await syncByOnShow()
  expect(findReachedLevel()?.groupId).toBe(4)
})

test('a position that was requested before a level was started does not replace that level', async () => {
  const list = [1, 2, 3, 4].map((groupId) => ({ groupId, unitId: 1, bookId: 7 }) as WordLevel)
  vi.mocked(findBookUnitWordGroup).mockResolvedValue({ list } as Awaited<ReturnType<typeof findBookUnitWordGroup>>)
  const at = { wordGroupPage: 1, wordGroupPosition: 1, syncPage: 0, syncPosition: 0 }
  vi.mocked(selectNowGroup).mockResolvedValue(at)
  const { findReachedLevel, loadAllGroupsByOnLoad, syncByOnShow } = useLevels()
  await loadAllGroupsByOnLoad(7)
  // Not awaited on purpose: the call runs up to its request and notes that no level is started
  // yet, before `startLevel` sets one.
  const syncing = syncByOnShow()
  await startLevel({ bookId: 7, unitId: 1, groupId: 3 })
  await syncing
  // `setPosition` finds another `startedLevel` than at the request and keeps it, although the
  // server named level 1.
  expect(findReachedLevel()?.groupId).toBe(3)
})
