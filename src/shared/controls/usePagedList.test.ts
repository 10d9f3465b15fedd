import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { isLastPage, usePagedList, type PageAnswer } from './usePagedList'

type Answer = PageAnswer<string> | string[] | null

/** Creates a list whose requests the test answers itself, in any order. */
function server(options?: Parameters<typeof usePagedList>[1]) {
  const asked: { pageNum: number; answer: (data: Answer) => Promise<void>; fail: () => Promise<void> }[] = []
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const scope = effectScope()
  const list = scope.run(() =>
    usePagedList<string>(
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
  void list.reload()
  expect(list.state).toBe('loading')
  expect(await list.more()).toBe(false)
  await asked[0]!.answer({ list: ['a'], total: 2 })
  expect(list).toMatchObject({ items: ['a'], state: 'more', total: 2 })

  const added = list.more()
  await asked[1]!.answer({ list: ['b'], total: 2 })
  expect(await added).toBe(true)
  expect(list).toMatchObject({ items: ['a', 'b'], state: 'end' })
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
  await asked[1]!.answer({ list: ['late'], totalPage: 2 })
  expect(list).toMatchObject({ items: ['new'], state: 'more', nextPage: 2 })
})

test('a reload replaces all loaded pages at once, and changes nothing if it fails', async () => {
  const { list, asked } = server()
  void list.reload()
  await asked[0]!.answer({ list: ['a'], total: 3 })
  void list.more()
  await asked[1]!.answer({ list: ['b'], total: 3 })

  void list.reload()
  await asked[2]!.answer({ list: ['A'], total: 3 })
  expect(list).toMatchObject({ items: ['a', 'b'], state: 'more' })
  await asked[3]!.fail()
  expect(list).toMatchObject({ items: ['a', 'b'], state: 'more', nextPage: 3 })

  void list.reload()
  const added = list.more()
  await asked[4]!.answer({ list: ['A'], total: 3 })
  await asked[5]!.answer({ list: ['B'], total: 3 })
  expect(list).toMatchObject({ items: ['A', 'B'], state: 'loading' })
  await asked[6]!.answer({ list: ['C'], total: 3 })
  expect(await added).toBe(true)
  expect(list).toMatchObject({ items: ['A', 'B', 'C'], state: 'end' })
  expect(asked.map(({ pageNum }) => pageNum)).toEqual([1, 2, 1, 2, 1, 2, 3])
})

test('a reload ends where the server has no more rows', async () => {
  const { list, asked } = server()
  list.resume({ items: ['a', 'b', 'c'], nextPage: 4 })
  void list.reload()
  await asked[0]!.answer({ list: ['a'], totalPage: 1 })
  await asked[1]!.answer({ list: [], totalPage: 1 })
  expect(list).toMatchObject({ items: ['a'], state: 'end' })
  expect(asked).toHaveLength(2)
})

test('a page that failed can be retried; an answer without a list counts as a failure', async () => {
  const failures: unknown[] = []
  const { list, asked } = server({ onError: (error) => failures.push(error) })
  void list.restart()
  await asked[0]!.answer({ list: {} } as Answer)
  expect(list).toMatchObject({ items: [], state: 'failed' })
  void list.more()
  await asked[1]!.answer({ list: ['a'], totalPage: 2 })
  void list.more()
  await asked[2]!.fail()
  expect(list).toMatchObject({ items: ['a'], state: 'failed' })
  void list.more()
  expect(asked[3]!.pageNum).toBe(2)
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
  await asked[0]!.answer(null)
  expect(list).toMatchObject({ items: [], state: 'empty' })
  void list.reload()
  list.clear()
  await asked[1]!.answer(['late'])
  expect(list).toMatchObject({ items: [], state: 'new' })
  void list.reload()
  scope.stop()
  await asked[2]!.answer(['too late'])
  expect(list.items).toEqual([])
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
  void list.restart()
  await asked[1]!.fail()
  await asked[2]!.answer(['fresh'])
  expect([asked.length, list.items]).toEqual([3, ['fresh']])
})
