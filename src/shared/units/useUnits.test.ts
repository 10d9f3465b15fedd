/*
 * Checks what `useBookUnits` does with the loaded units when the page shows again, with the
 * requests for book and units mocked. Both tests load several pages and then emit `show`. Only the
 * second sets `hasReturned`, which makes the list start over.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { selectBookStudy, selectUnitWordBook } from '@/api/dictation'
import { onShownPage } from '@/phone/testing'
import { useBookUnits } from './useUnits'

vi.mock('@/api/dictation')

beforeEach(() => {
  vi.mocked(selectBookStudy).mockResolvedValue({ list: [{ bookId: 3 }] } as never)
  // Page 1 holds the ids 20 to 39 and page 5 ends at 119, so no id occurs twice.
  vi.mocked(selectUnitWordBook).mockImplementation(async ({ pageNum, pageSize }) => {
    const list = Array.from({ length: pageSize }, (_, index) => ({ unitId: pageNum * pageSize + index }))
    return { list, totalPage: 5 } as never
  })
})

test('after a look at another app, all loaded units are still there, as the child may have marked the last one', async () => {
  const { page, units } = onShownPage(() => useBookUnits())
  await vi.waitFor(() => expect(units.items).toHaveLength(20))
  while (units.state === 'more') await units.more()
  const loaded = units.items
  page.events.emit('show')
  await vi.waitFor(() => expect(selectUnitWordBook).toHaveBeenCalledTimes(8))
  await new Promise((resolve) => setTimeout(resolve))
  expect(units.items).toEqual(loaded)
})

test('when the child returns from another page, the first units show at once and the selection is cleared, also offline', async () => {
  const reset = vi.fn()
  const { page, units } = onShownPage(() => useBookUnits(reset))
  await vi.waitFor(() => expect(units.items).toHaveLength(20))
  await units.more()
  await units.more()
  // The first load has already called `reset`, because a book replaced none.
  reset.mockClear()

  vi.mocked(selectBookStudy).mockRejectedValueOnce(new Error('offline'))
  page.hasReturned = true
  page.events.emit('show')
  // There is no `await` before this check: `startOver` must act before any answer arrives.
  expect([units.items.length, reset.mock.calls.length]).toEqual([20, 1])
  await units.more()
  // `startOver` sets `nextPage` to 2, so the ids 40 to 59 follow 20 to 39 without a gap.
  expect(units.items.map(({ unitId }) => unitId)).toEqual(Array.from({ length: 40 }, (_, index) => 20 + index))
  expect(reset).toHaveBeenCalledOnce()
})
