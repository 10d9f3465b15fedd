import { expect, test, vi } from 'vitest'
import { findBookUnitWordGroup, selectNowGroup, type WordLevel } from '@/api/wordGroupRecord'
import { studyHere } from '../levels'
import { useLevels } from './useLevels'

vi.mock('@/api/bookUnit', () => ({ updateUnitStudyNow: async () => {} }))
vi.mock('@/api/wordGroupRecord', () => ({ findBookUnitWordGroup: vi.fn(), selectNowGroup: vi.fn() }))

test('the child is at the level begun last, until the server tells of another; a mere tap changes nothing', async () => {
  const list = [1, 2, 3, 4].map((groupId) => ({ groupId, unitId: 1, bookId: 7 }) as WordLevel)
  vi.mocked(findBookUnitWordGroup).mockResolvedValue({ list } as Awaited<ReturnType<typeof findBookUnitWordGroup>>)
  const tell = (index: number) =>
    vi.mocked(selectNowGroup).mockResolvedValue({ wordGroupPage: 1, wordGroupPosition: index, syncPage: 0, syncPosition: 0 })
  const { current, reached, loadAllGroupsByOnLoad, syncByOnShow } = useLevels()
  tell(1)
  await loadAllGroupsByOnLoad(7)
  current.value = list[1]
  expect(reached()?.groupId).toBe(1)
  // "下一关" names the level by the parameters of a page.
  await studyHere({ bookId: '7', unitId: '1', groupId: '3' })
  expect(reached()?.groupId).toBe(3)
  tell(4)
  await syncByOnShow()
  expect(reached()?.groupId).toBe(4)
})

test('an answer that was asked for before a level began does not lead back from it', async () => {
  const list = [1, 2, 3, 4].map((groupId) => ({ groupId, unitId: 1, bookId: 7 }) as WordLevel)
  vi.mocked(findBookUnitWordGroup).mockResolvedValue({ list } as Awaited<ReturnType<typeof findBookUnitWordGroup>>)
  const at = { wordGroupPage: 1, wordGroupPosition: 1, syncPage: 0, syncPosition: 0 }
  vi.mocked(selectNowGroup).mockResolvedValue(at)
  const { reached, loadAllGroupsByOnLoad, syncByOnShow } = useLevels()
  await loadAllGroupsByOnLoad(7)
  const syncing = syncByOnShow()
  await studyHere({ bookId: 7, unitId: 1, groupId: 3 })
  await syncing
  expect(reached()?.groupId).toBe(3)
})
