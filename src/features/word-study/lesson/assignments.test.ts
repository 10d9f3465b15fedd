/*
 * Calls `useAssignment` without the lesson page and checks the requests it sends, the page it
 * opens next and whether a task is marked. `scene` builds the assignment on a shown page whose
 * `replace` is a spy, and `sent` lists the posts. One table covers levels, the other mistakes.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { httpGet, httpPost } from '@/http/http'
import { idempotency } from '@/http/idempotency'
import { onShownPage } from '@/phone/testing'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { useAssignment, type LessonQuery } from './assignments'

vi.mock('@/http/http', () => ({ httpGet: vi.fn(), httpPost: vi.fn() }))
vi.mock('@/shared/tasks/tasks', () => ({ TaskCode: { WORD_STUDY: 'WORD_STUDY' }, tryCompleteTaskByCode: vi.fn() }))

const level = { bookId: '7', groupId: '70', unitId: '700', level: '2-5' }

function scene(query: LessonQuery) {
  const { page, ...assignment } = onShownPage(() => useAssignment(query))
  const opened = vi.fn(async (_url: string) => true)
  Object.assign(page, { replace: opened })
  return { assignment, opened }
}

const sent = () => vi.mocked(httpPost).mock.calls.map(([path, body]) => [path, body])

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  idempotency.isSupported = true
})

// `isFinish` may be absent or a string: `Number(undefined)` is NaN and counts as not finished,
// while '1' counts as finished.
test.each([
  { isFinish: 0, next: '/pkg-study/wordrecall/index?bookId=7&groupId=70&unitId=700&level=2-5', marked: 0 },
  { isFinish: undefined, next: '/pkg-study/wordrecall/index?bookId=7&groupId=70&unitId=700&level=2-5', marked: 0 },
  { isFinish: 1, next: '/pkg-study/analysis-complete/index?result=12', marked: 1 },
  { isFinish: '1', next: '/pkg-study/analysis-complete/index?result=12', marked: 1 },
])('a level with isFinish $isFinish leads to $next', async ({ isFinish, next, marked }) => {
  vi.mocked(httpGet).mockResolvedValue({ groupId: 70, isFinish, wordPronunciationVoList: [] })
  vi.mocked(httpPost).mockResolvedValue(12)
  const { assignment, opened } = scene(level)
  // Has to come before `finish`, which takes `isFinish` and the group id from the loaded level.
  await assignment.loadWords()
  // 61,900 ms are rounded down to 61 seconds.
  vi.advanceTimersByTime(61_900)
  // The study time must not depend on the phone's clock, which may be set back.
  vi.setSystemTime(0)
  await assignment.finish([1, 2])
  // `toEqual` ignores undefined fields, so `level` is in effect left out; its value is sent as
  // `wordGroupCode`. The group id is the number 70 from the answer, not the address's '70'.
  expect(sent()).toEqual([
    ['/wordGroupRecord/wordReadSubmit', { ...level, level: undefined, groupId: 70, useTime: 61, wordGroupCode: '2-5' }],
  ])
  expect(opened).toHaveBeenCalledExactlyOnceWith(next)
  expect(tryCompleteTaskByCode).toHaveBeenCalledTimes(marked)
})

// Without a book the body is the bare list of ids. The '&' in the unit id must be encoded in the
// address but sent unchanged in the body.
test.each([
  { query: {}, path: '/pk/clearPkUserWordMistake', body: [3, 1], notebook: '/pk/notebook' },
  {
    query: { bookId: '7', unitId: 'a&b' },
    path: '/wordGroupRecord/clearUnitTestWordMistake',
    body: { wordIds: [3, 1], bookId: '7', unitId: 'a&b' },
    notebook: '/pk/notebook?bookId=7&unitId=a%26b',
  },
])('mistakes are cleared at $path', async ({ query, path, body, notebook }) => {
  vi.mocked(httpPost).mockResolvedValue(null)
  // `decodeURIComponent` would throw on the lone percent sign, so this name shows that the data is
  // not decoded again.
  const { assignment, opened } = scene({ ...query, data: '[{"name":"100%"}]' })
  expect(await assignment.loadWords()).toEqual([{ name: '100%' }])
  // Not awaited, because the success message stays for 600 ms of fake time before the notebook
  // opens.
  void assignment.finish([3, 1])
  await vi.advanceTimersByTimeAsync(600)
  expect(opened).toHaveBeenCalledExactlyOnceWith(notebook)
  // Leaving the page after the work is finished must not send the words a second time.
  assignment.storeDone?.([])
  assignment.sendDone?.()
  expect(sent()).toEqual([[path, body]])
})
