/*
 * Tests how the end of the list is found, when a search starts, and which answers are used. Fake
 * timers control the delay, and `openSearch` leaves each request open until the test answers it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getBankInfo, type Bank } from '@/api/realName'
import { screen } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { normalizeBankPage } from './bankPage'
import { useBankSearch } from './useBankSearch'

vi.mock('@/api/realName')
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const rows = (count: number, bankName = '') => Array.from({ length: count }, (): Bank => ({ bankName, bankCode: '', bankNo: '' }))

// The second page follows 10 earlier rows: 20 of 21 leaves one more, 20 of 20 none. A total of
// null counts as 0. `totalPage` wins over `total`, so 11 of 11 rows still have a third page.
test.each([
  [rows(10), true],
  [rows(9), false],
  [{ data: rows(10), total: 21 }, true],
  [{ records: rows(10), total: 20 }, false],
  [{ list: rows(10), total: null }, false],
  [{ list: rows(1), total: 11, totalPage: 3 }, true],
  [{ list: rows(10), totalPage: 3, pageNum: 3 }, false],
])('whether there are more pages after the second one, case %#', (answer, hasMore) =>
  expect(normalizeBankPage(answer, 2, 10).hasMore).toBe(hasMore),
)

function openSearch() {
  const requests: { query: unknown; answer: (banks: Bank[]) => void; fail: () => void }[] = []
  vi.mocked(getBankInfo).mockImplementation((query) => new Promise((answer, fail) => requests.push({ query, answer, fail })))
  return { requests, ...onShownPage(() => ({ search: useBankSearch() })) }
}
/**
 * Also lets waiting promises continue, so 0 ms is enough after an answer.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

test('a search starts when the parent stops typing or leaves the field, but not while they compose Chinese characters', async () => {
  const { requests, search } = openSearch()
  search.type('中')
  // One millisecond before the search would start; the next `type` cancels it.
  await pass(399)
  search.type('中guo', true)
  await pass(1000)
  search.type('中国 ')
  await pass(400)
  search.type('招')
  search.onBlur()
  await pass(1000)
  expect(requests.map(({ query }) => query)).toMatchObject([{ bankName: '中国' }, { bankName: '招' }])
})

test('answers to an earlier search are ignored, and a page that failed is requested again', async () => {
  const { requests, search } = openSearch()
  for (const keyword of ['旧', '新']) {
    search.type(keyword)
    search.searchNow()
  }
  // Answered in reverse order: the late answer to the first search must not replace or extend
  // these rows.
  requests[1]!.answer(rows(10, '新'))
  requests[0]!.answer(rows(3, '旧'))
  await pass()
  expect(search.banks).toEqual(rows(10, '新'))

  search.loadMore()
  requests[2]!.fail()
  await pass()
  expect(screen.toast?.text).toBe('加载失败')
  // The keyword no longer matches the rows, so `loadMore` sends nothing until the old keyword is
  // back. Then it asks for page 2 again.
  search.type('别的', true)
  search.loadMore()
  search.type('新', true)
  search.loadMore()
  expect(requests.slice(3)).toMatchObject([{ query: { bankName: '新', pageNum: 2 } }])
})
