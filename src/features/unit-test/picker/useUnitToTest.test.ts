/*
 * Tests how a unit gets marked, by a tap or as the target of the page, and when the popup with its
 * tests may open. The server is mocked with three pages of units, and fake timers let the loading
 * finish. The scenes differ in the target and in what changes between marking a unit and reading
 * its status.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { selectBookStudy, selectUnitWordBook } from '@/api/dictation'
import { selectTestTypeStatus } from '@/api/unitTest'
import { toast } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { useUnitToTest } from './useUnitToTest'

vi.mock('@/api/dictation')
vi.mock('@/api/unitTest')
vi.mock('@/phone/screen')

const settle = () => vi.advanceTimersByTimeAsync(1000)

/** The server has three pages of units. On each are a unit that can be tested (11, 21, 31), a locked one and one without words. */
beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.mocked(selectBookStudy).mockResolvedValue({ list: [{ bookId: 3 }] } as never)
  vi.mocked(selectUnitWordBook).mockImplementation(async ({ pageNum }) => {
    // The id shows the place of a unit: 22 is the second unit on page 2. Status 0 means locked.
    const unit = (index: number, status: number, words: object[]) => ({ unitId: 10 * pageNum + index, status, wordDetailVOList: words })
    return { list: [unit(1, 1, [{}]), unit(2, 0, [{}]), unit(3, 1, [])], totalPage: 3 } as never
  })
  vi.mocked(selectTestTypeStatus).mockResolvedValue({ soundIsPass: 1 })
})

/**
 * NaN stands for no target. It is falsy, so the search through the pages is stopped at once.
 */
async function scene(target = NaN) {
  const picker = onShownPage(() => useUnitToTest(target))
  await settle()
  // The index counts through all loaded pages: 0 to 2 are the units 11 to 13, and 3 is unit 21
  // once page 2 has loaded.
  return { ...picker, tap: (index: number) => picker.toggleUnitSelection(picker.bookUnits.units.items[index]!) }
}

// The columns are the target, the number of pages read and the unit that can be tested. Unit 13 is
// found on page 1 but has no words; 99 is found nowhere, so the search ends after page 3.
test.each([
  ['no unit', NaN, 1, undefined],
  ['a locked unit on the second page', 22, 2, 22],
  ['a unit without words', 13, 1, undefined],
  ['a unit of another book', 99, 3, undefined],
])('the page is opened for %s', async (_, target, pages, offered) => {
  const { testableUnitId, showsTests } = await scene(target)
  expect(selectUnitWordBook).toHaveBeenCalledTimes(pages)
  expect([testableUnitId.value, showsTests.value]).toEqual([offered, !!offered])
  expect(toast).not.toHaveBeenCalled()
})

test('after a return from another app, the unit is still marked, and the open popup shows the new status of its tests', async () => {
  const { page, markedUnitId, popData, showsTests } = await scene(11)
  vi.mocked(selectTestTypeStatus).mockResolvedValue({ soundIsPass: 1, dictationIsPass: 1 })
  page.events.emit('show')
  await settle()
  expect([markedUnitId.value, showsTests.value, popData.value.dictationIsPass]).toEqual([11, true, 1])
  // One request came from opening the page, the other from the return.
  expect(selectUnitWordBook).toHaveBeenCalledTimes(2)
})

// The mocked units have the same ids in each book, so the mark is lost because of the new book,
// not because unit 11 has disappeared.
test('if the book has changed, no unit is marked', async () => {
  const { page, markedUnitId, showsTests } = await scene(11)
  vi.mocked(selectBookStudy).mockResolvedValue({ list: [{ bookId: 4 }] } as never)
  page.events.emit('show')
  await settle()
  expect([markedUnitId.value, showsTests.value]).toEqual([undefined, false])
})

test.each([
  ['locked', 1],
  ['empty', 2],
])('after a tap on a %s unit, no test can begin', async (_, index) => {
  const { tap, startDictation } = await scene()
  // Unit 11 could be tested. The second tap must take that away: a locked unit clears the mark, an
  // empty one is marked but not testable.
  tap(0)
  tap(index)
  await startDictation()
  expect(toast).toHaveBeenCalledExactlyOnceWith('请选择单元')
  expect(selectTestTypeStatus).not.toHaveBeenCalled()
})

test('the status of a unit is ignored if another one was marked in the meantime', async () => {
  const { bookUnits, tap, startDictation, showsTests } = await scene()
  await bookUnits.units.more()
  tap(0)
  // Not awaited, so that unit 21 is marked while the status of unit 11 is still on its way.
  const starting = startDictation()
  tap(3)
  await starting
  expect(showsTests.value).toBe(false)
})
