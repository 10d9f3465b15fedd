/*
 * Tests how the paged list asks for pages and joins their rows. Where the order of answers
 * matters, `server` leaves each request open until the test answers it or lets it fail, so answers
 * can also come late or in the wrong order. The tests of a return to a long list use a simulated
 * server that cuts pages of ten rows from an array, and a page with a made-up scroll position.
 * Beside the rows, many tests compare the page numbers requested, as a needless request would not
 * show in the rows.
 */
import { describe, expect, test } from 'vitest'
import { effectScope } from 'vue'
import { onShownPage } from '@/phone/testing'
import { isLastPage, usePagedList, type PageAnswer } from './usePagedList'

/** Creates a list whose requests the test answers itself, in any order. */
function server<Item = string>(options?: Parameters<typeof usePagedList<Item>>[1]) {
  type Answer = PageAnswer<Item> | Item[] | null
  // Holds the requests in the order in which they were sent, so `asked[2]` is the third request,
  // whatever page it is for.
  const asked: { pageNum: number; answer: (data: Answer) => Promise<void>; fail: () => Promise<void> }[] = []
  // A timeout runs after the promise callbacks that are waiting. When `answer` or `fail` has been
  // awaited, the list has dealt with the result and sent any request that follows from it.
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const scope = effectScope()
  const list = scope.run(() =>
    usePagedList<Item>(
      ({ pageNum }) =>
        new Promise((resolve, reject) => {
          asked.push({
            pageNum,
            answer: (data) => (resolve(data), settled()),
            fail: () => (reject(new Error('offline')), settled()),
          })
        }),
      options,
    ),
  )!
  return { list, asked, scope }
}

// The rows follow the order of the checks: an empty page ends the list whatever the counts say,
// then `totalPage` decides, then `total`, then the page size. A count of 0 or null is taken as
// missing.
test.each<[name: string, answer: PageAnswer<string>, pageNum: number, rows: number, pageSize: number | undefined, last: boolean]>([
  ['an empty page', { list: [], totalPage: 9, total: 90 }, 2, 10, 10, true],
  ['no rows field', { totalPage: 9 }, 1, 0, 10, true],
  ['pages left', { list: ['a'], totalPage: 3 }, 2, 2, undefined, false],
  ['the last page', { list: ['a'], totalPage: 3, total: 99 }, 3, 3, undefined, true],
  ['rows left', { list: ['a'], total: 2 }, 1, 1, undefined, false],
  ['all rows', { list: ['a'], total: 2, totalPage: 0 }, 2, 2, undefined, true],
  ['no counts', { list: ['a', 'b'] }, 1, 2, undefined, true],
  ['no counts, a full page', { list: ['a', 'b'] }, 1, 2, 2, false],
  ['no counts, a short page', { list: ['a'], total: null }, 1, 1, 2, true],
])('%s decides whether the list ends', (_, answer, pageNum, rows, pageSize, last) => {
  expect(isLastPage(answer, pageNum, rows, pageSize)).toBe(last)
})

test('loads page after page until the end, one request at a time', async () => {
  const { list, asked } = server()
  // Not awaited: the promise can't settle before the test answers the request below.
  void list.reload()
  expect(list.state).toBe('loading')
  expect(await list.more()).toBe(false)
  await asked[0]!.answer({ list: ['a'], total: 2 })
  expect(list).toMatchObject({ items: ['a'], state: 'more', total: 2 })

  const added = list.more()
  await asked[1]!.answer({ list: ['b'], total: 2 })
  expect(await added).toBe(true)
  expect(list).toMatchObject({ items: ['a', 'b'], state: 'end' })
  // At the end, `more` returns without a request, so the page numbers below stay at 1 and 2.
  await list.more()
  expect(asked.map(({ pageNum }) => pageNum)).toEqual([1, 2])
})

test('a reload cancels a pending load and keeps the old rows until the new ones have arrived', async () => {
  const { list, asked } = server()
  void list.reload()
  await asked[0]!.answer({ list: ['old'], totalPage: 2 })
  void list.more()
  void list.reload()
  expect(list.items).toEqual(['old'])
  await asked[2]!.answer({ list: ['new'], totalPage: 2 })
  // This request was sent before the reload. Its load no longer has the latest number, so the rows
  // are dropped although they arrive last.
  await asked[1]!.answer({ list: ['late'], totalPage: 2 })
  expect(list).toMatchObject({ items: ['new'], state: 'more', nextPage: 2 })
})

test('the next page is loaded after the last of several reloads', async () => {
  const { list, asked } = server()
  void list.reload()
  await asked[0]!.answer({ list: ['a'], totalPage: 2 })
  void list.reload()
  // Waits for the first reload, then finds that a second one has taken its place and waits for
  // that as well. Only then is page 2 requested, as the fourth request.
  void list.more()
  void list.reload()
  await asked[1]!.answer({ list: ['a'], totalPage: 2 })
  await asked[2]!.answer({ list: ['a'], totalPage: 2 })
  await asked[3]!.answer({ list: ['b'], totalPage: 2 })
  expect(list).toMatchObject({ items: ['a', 'b'], state: 'end' })
})

interface Row {
  id: number
  name?: string
}
/**
 * `to` itself is left out: range(1, 21) has the 20 rows from 1 to 20.
 */
const range = (from: number, to: number) => Array.from({ length: to - from }, (_, index): Row => ({ id: from + index }))

test('a reload shows the new first page at once, and the user sees that more rows are loading', async () => {
  const { list, asked } = server<Row>()
  list.resume({ items: range(1, 21), nextPage: 3, total: 30 })
  void list.reload()
  await asked[0]!.fail()
  // The state was "more" during the reload, and only "loading" turns into "failed", so the user
  // keeps a usable list.
  expect(list).toMatchObject({ items: range(1, 21), state: 'more' })

  void list.reload()
  await asked[1]!.answer({ list: range(0, 10), total: 31 })
  // Row 0 is new. The old rows 1 to 9 are found in the new first page and replaced by it, and 10
  // to 20 stay below until page 2 has arrived.
  expect(list).toMatchObject({ items: range(0, 21), state: 'more' })
  const added = list.more()
  expect(list.state).toBe('loading')
  await asked[2]!.answer({ list: range(10, 20), total: 31 })
  await asked[3]!.answer({ list: range(20, 31), total: 31 })
  expect(await added).toBe(true)
  expect(list).toMatchObject({ items: range(0, 31), state: 'end' })
  expect(asked.map(({ pageNum }) => pageNum)).toEqual([1, 1, 2, 3])
})

describe('a return to 80 of 100 rows', () => {
  const without = (rows: Row[], ...ids: number[]) => rows.filter(({ id }) => !ids.includes(id))
  const renamed = (rows: Row[], id: number) => rows.map((row) => (row.id === id ? { id, name: 'new' } : row))

  // `rowOnScreen` is the row at the lower edge of the screen, `pages` are the requests of the
  // reload, and `shown` are the rows right after it. Row 55 is on page 6, so pages 5 and 6 are
  // loaded beside page 1. If the new first page has no known row, pages 2 and 3 are loaded
  // instead.
  test.each<[change: string, rowOnScreen: number, rows: Row[], pages: number[], shown: Row[]]>([
    ['none', 55, range(1, 101), [1, 5, 6], range(1, 81)],
    ['new rows', 55, [...range(201, 204), ...range(1, 101)], [1, 5, 6], [...range(201, 204), ...range(1, 81)]],
    ['removed rows', 55, without(range(1, 101), 3, 50, 51), [1, 5, 6], without(range(1, 81), 3, 50, 51)],
    ['a changed row', 55, renamed(range(1, 101), 50), [1, 5, 6], renamed(range(1, 81), 50)],
    ['30 rows left', 55, range(1, 31), [1, 5], range(1, 11)],
    ['8 rows left', 55, range(1, 9), [1], range(1, 9)],
    ['only new rows', 55, range(301, 401), [1, 2, 3], range(301, 331)],
    [
      'a row that has moved to the top',
      55,
      [...range(50, 51), ...without(range(1, 101), 50)],
      [1, 5, 6],
      [...range(50, 51), ...without(range(1, 81), 50)],
    ],
    ['removed rows below the screen', 9, without(range(1, 101), 50), [1, 2, 3], range(1, 31)],
    ['rows without an id', 25, range(1, 101).map(() => ({ id: 0 })), [1, 2, 3], range(1, 31).map(() => ({ id: 0 }))],
  ])('after this change on the server: %s', async (_, rowOnScreen, changed, pages, shown) => {
    const asked: number[] = []
    let rows = range(1, 101)
    const { page, list } = onShownPage(() => ({
      list: usePagedList(async ({ pageNum }) => {
        asked.push(pageNum)
        return { list: rows.slice((pageNum - 1) * 10, pageNum * 10), totalPage: Math.ceil(rows.length / 10) }
      }),
    }))
    await list.reload()
    while (list.items.length < 80) await list.more()

    const box = document.createElement('div')
    // Stands for 80 rows of 100 px on a screen of 800 px. For row 55, (4700 + 800) / 8000 of the 8
    // loaded pages is 5.5, rounded up to page 6.
    for (const [name, value] of Object.entries({ scrollTop: (rowOnScreen - 8) * 100, clientHeight: 800, scrollHeight: 8000 }))
      Object.defineProperty(box, name, { value })
    page.element = document.createElement('section')
    // The list looks for the scrolled box among the descendants of the page element, so the box
    // can't be that element itself.
    page.element.append(box)
    rows = changed
    // Forgets the requests of the first 80 rows, so that only those of the reload are compared.
    asked.length = 0
    await list.reload()
    expect(asked).toEqual(pages)
    expect(list.items).toEqual(shown)

    // Loading the rest must give exactly the rows of the server: none missing at the seams between
    // old and new pages, and none twice.
    while (list.state === 'more') await list.more()
    expect(list.items).toEqual(changed)
  })
})

test('a page that failed can be retried; an answer without a list counts as a failure', async () => {
  const failures: unknown[] = []
  const { list, asked } = server({ onError: (error) => failures.push(error) })
  void list.restart()
  // An object in place of the rows makes the list throw, which is handled like a failed request.
  await asked[0]!.answer({ list: {} } as PageAnswer<string>)
  expect(list).toMatchObject({ items: [], state: 'failed' })
  void list.more()
  await asked[1]!.answer({ list: ['a'], totalPage: 2 })
  void list.more()
  await asked[2]!.fail()
  expect(list).toMatchObject({ items: ['a'], state: 'failed' })
  void list.more()
  // The page number moves on only when rows are shown, so the retry asks for page 2 again.
  expect(asked[3]!.pageNum).toBe(2)
  // A bare array has no counts, and no page size is set, so the list ends here.
  await asked[3]!.answer(['b'])
  expect(list).toMatchObject({ items: ['a', 'b'], state: 'end' })
  void list.restart()
  expect(list).toMatchObject({ items: [], state: 'loading' })
  await asked[4]!.fail()
  expect(list).toMatchObject({ items: [], state: 'failed' })
  expect(failures).toHaveLength(3)
})

test('an empty answer, and answers that come after the list was cleared or the page closed', async () => {
  const { list, asked, scope } = server()
  void list.reload()
  // Null is read as a page without rows: the state is "empty", not "failed".
  await asked[0]!.answer(null)
  expect(list).toMatchObject({ items: [], state: 'empty' })
  void list.reload()
  list.clear()
  await asked[1]!.answer(['late'])
  expect(list).toMatchObject({ items: [], state: 'new' })
  void list.reload()
  // Closing the page sets the load number to NaN, which equals no number, so the answer below is
  // ignored.
  scope.stop()
  await asked[2]!.answer(['too late'])
  expect(list.items).toEqual([])
})

test('if the next page has only known rows, the page after it is loaded, too, unless the server repeats the same rows', async () => {
  const { list, asked } = server<Row>()
  list.resume({ items: range(1, 11), nextPage: 2 })
  const added = list.more()
  // Page 2 brings only known rows, so the same call goes on to page 3. Later, pages 4 and 5 bring
  // the same rows as each other, which ends the list although `total` promises 90.
  await asked[0]!.answer({ list: range(1, 11), pageNum: 1, total: 90 })
  await asked[1]!.answer({ list: range(11, 21), pageNum: 1, total: 90 })
  expect(await added).toBe(true)
  void list.more()
  await asked[2]!.answer({ list: range(11, 21), pageNum: 1, total: 90 })
  await asked[3]!.answer({ list: range(11, 21), pageNum: 1, total: 90 })
  expect(list).toMatchObject({ items: range(1, 21), state: 'end' })
  expect(asked.map(({ pageNum }) => pageNum)).toEqual([2, 3, 4, 5])
})

test('resumes after rows that another page has loaded', async () => {
  const { list, asked } = server()
  list.resume({ items: ['a', 'b'], nextPage: 3, total: 3 })
  void list.more()
  await asked[0]!.answer({ list: ['c'], total: 3 })
  expect(asked[0]!.pageNum).toBe(3)
  expect(list).toMatchObject({ items: ['a', 'b', 'c'], state: 'end' })
})

test('with `inTurn`, of several reloads that wait for a pending request only the last is sent', async () => {
  const { list, asked } = server({ inTurn: true })
  void list.reload()
  void list.restart()
  void list.restart()
  expect(asked).toHaveLength(1)
  await asked[0]!.answer(['stale'])
  expect(list).toMatchObject({ items: [], state: 'loading' })
  // The request that is pending here is outdated by this restart. Its failure below is swallowed,
  // and the waiting restart then sends the third request.
  void list.restart()
  await asked[1]!.fail()
  await asked[2]!.answer(['fresh'])
  expect([asked.length, list.items]).toEqual([3, ['fresh']])
})
