/*
 * Runs `useMistakes` against a mocked request that stamps each answer with the order and page it
 * was asked for, as in `2:1`. `asked()` lists the requests made, and the `mistakeTime` of the
 * shown groups tells which answer they came from. Single answers queued with the `Once` mocks take
 * precedence over that default.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getPkUserWordMistake } from '@/api/pk'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { addErrand, storeProgress } from '@/shared/errands/journal'
import { clearedWordsWorkId } from '@/shared/study/mistakes'
import { useMistakes } from './useMistakes'

vi.mock('@/api/pk')

const request = vi.mocked(getPkUserWordMistake)
const asked = () => request.mock.calls.map(([{ type, pageNum }]) => `${type}:${pageNum}`)
/**
 * `totalPage: 3` is what `isLast` compares with the number of the requested page. The `pageNum` of
 * 0 in the answer plays no part in it.
 */
const pageOf = (...times: string[]) => ({
  ...{ pageNum: 0, total: 0, totalPage: 3 },
  list: times.map((mistakeTime) => ({ mistakeTime, wordPronunciationVoList: [] })),
})

beforeEach(() => {
  request.mockReset().mockImplementation(async ({ type, pageNum }) => pageOf(`${type}:${pageNum}`))
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

it('requests a failed page again, continues after an empty one, and stops at the last', async () => {
  const { groups } = useMistakes()
  await groups.reload()
  request.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(pageOf())
  // The four calls fail on page 2, get an empty page 2, load page 3 and then request nothing,
  // because 3 of 3 pages are loaded.
  for (let reach = 0; reach < 4; reach++) await groups.more()
  expect([asked(), groups.state]).toEqual([['1:1', '1:2', '1:2', '1:3'], 'end'])
})

it('loads a new order after the pending request, and shows nothing of the old order', async () => {
  const { groups, changeOrder } = useMistakes()
  let answer = () => {}
  request.mockReturnValueOnce(new Promise((resolve) => (answer = () => resolve(pageOf('late')))))
  void groups.reload()
  const changed = changeOrder('2')
  // Only the first order has been requested so far, although `changeOrder` has already run: the
  // new one waits for the pending answer.
  await vi.waitFor(() => expect(asked()).toEqual(['1:1']))
  answer()
  await changed
  expect(groups.items.map(({ mistakeTime }) => mistakeTime)).toEqual(['2:1'])
})

it('requests an order that failed again, without showing the words of the previous order', async () => {
  const { groups, changeOrder } = useMistakes()
  await groups.reload()
  request.mockRejectedValueOnce(new Error('offline'))
  await changeOrder('2')
  expect([groups.items, groups.state]).toEqual([[], 'failed'])
  // The failed load was of page 1, so `more` asks for page 1 of order 2 and not for page 2.
  await groups.more()
  expect(groups.items.map(({ mistakeTime }) => mistakeTime)).toEqual(['2:1'])
})

it('leaves out words that were cleared but not submitted yet, and days without other words', async () => {
  const day = (...ids: number[]) => ({
    mistakeTime: `day ${ids[0]}`,
    wordPronunciationVoList: ids.map((id) => ({ id }) as WordPronunciation),
  })
  const workId = clearedWordsWorkId()
  addErrand({ workId, request: { url: '', data: [1] }, name: '单词消灭', kind: 'work' })
  // Word 1 is cleared in a waiting errand, words 2 and 3 in stored progress. The first day thus
  // loses both its words and disappears, while the second keeps word 4.
  storeProgress(workId, [2, 3])
  request.mockResolvedValueOnce({ pageNum: 1, total: 2, totalPage: 1, list: [day(1, 2), day(3, 4)] })
  const { groups } = useMistakes()
  await groups.reload()
  expect(groups.items).toEqual([{ ...day(4), mistakeTime: 'day 3' }])
})
