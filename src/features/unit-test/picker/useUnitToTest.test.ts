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

/** Three pages, each with an open unit (11, 21, 31), a closed one and an open one without words. */
beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  vi.mocked(selectBookStudy).mockResolvedValue({ list: [{ bookId: 3 }] } as never)
  vi.mocked(selectUnitWordBook).mockImplementation(async ({ pageNum }) => {
    const unit = (index: number, status: number, words: object[]) => ({ unitId: 10 * pageNum + index, status, wordDetailVOList: words })
    return { list: [unit(1, 1, [{}]), unit(2, 0, [{}]), unit(3, 1, [])], totalPage: 3 } as never
  })
  vi.mocked(selectTestTypeStatus).mockResolvedValue({ soundIsPass: 1 })
})

async function scene(target = NaN) {
  const picker = onShownPage(() => useUnitToTest(target))
  await settle()
  return { ...picker, tap: (index: number) => picker.toggleUnitSelection(picker.shelf.units.items[index]!) }
}

test.each([
  ['none', NaN, 1, undefined],
  ['a closed unit on the second page', 22, 2, 22],
  ['a unit without words', 13, 1, undefined],
  ['no unit of the book', 99, 3, undefined],
])('opened for %s', async (_, target, pages, offered) => {
  const { unitId, showsTests } = await scene(target)
  expect(selectUnitWordBook).toHaveBeenCalledTimes(pages)
  expect([unitId.value, showsTests.value]).toEqual([offered, !!offered])
  expect(toast).not.toHaveBeenCalled()
})

test('after another app the unit is still chosen, with its open tests as they stand now', async () => {
  const { page, marked, popData, showsTests } = await scene(11)
  vi.mocked(selectTestTypeStatus).mockResolvedValue({ soundIsPass: 1, dictationIsPass: 1 })
  page.events.emit('show')
  await settle()
  expect([marked.value, showsTests.value, popData.value.dictationIsPass]).toEqual([11, true, 1])
  expect(selectUnitWordBook).toHaveBeenCalledTimes(2)
})

test('another book leaves nothing chosen', async () => {
  const { page, marked, showsTests } = await scene(11)
  vi.mocked(selectBookStudy).mockResolvedValue({ list: [{ bookId: 4 }] } as never)
  page.events.emit('show')
  await settle()
  expect([marked.value, showsTests.value]).toEqual([undefined, false])
})

test.each([
  ['closed', 1],
  ['empty', 2],
])('a tap on a %s unit leaves nothing to test', async (_, index) => {
  const { tap, startDictation } = await scene()
  tap(0)
  tap(index)
  await startDictation()
  expect(toast).toHaveBeenCalledExactlyOnceWith('请选择单元')
  expect(selectTestTypeStatus).not.toHaveBeenCalled()
})

test('the status of a unit that is no longer the chosen one is dropped', async () => {
  const { shelf, tap, startDictation, showsTests } = await scene()
  await shelf.units.more()
  tap(0)
  const asked = startDictation()
  tap(3)
  await asked
  expect(showsTests.value).toBe(false)
})
