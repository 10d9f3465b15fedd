import { beforeEach, expect, test, vi } from 'vitest'
import { httpGet, httpPost } from '@/http/http'
import { tryCompleteTaskByCode } from '@/shared/tasks/tasks'
import { assignmentOf } from './assignments'

vi.mock('@/http/http', () => ({ httpGet: vi.fn(), httpPost: vi.fn() }))
vi.mock('@/shared/tasks/tasks', () => ({ TaskCode: { WORD_STUDY: 'WORD_STUDY' }, tryCompleteTaskByCode: vi.fn() }))

const level = { bookId: '7', groupId: '70', unitId: '700', level: '2-5' }

beforeEach(() => void vi.resetAllMocks())

test.each([
  { isFinish: 0, next: '/pkg-study/wordrecall/index?bookId=7&groupId=70&unitId=700&level=2-5', marked: 0 },
  { isFinish: undefined, next: '/pkg-study/wordrecall/index?bookId=7&groupId=70&unitId=700&level=2-5', marked: 0 },
  { isFinish: 1, next: '/pkg-study/analysis-complete/index?result=12', marked: 1 },
  { isFinish: '1', next: '/pkg-study/analysis-complete/index?result=12', marked: 1 },
])('a level with isFinish $isFinish leads to $next', async ({ isFinish, next, marked }) => {
  vi.mocked(httpGet).mockResolvedValue({ groupId: 70, isFinish, wordPronunciationVoList: [] })
  vi.mocked(httpPost).mockResolvedValue(12)
  const assignment = assignmentOf(level)
  await assignment.words()
  expect(await assignment.submit([1, 2])).toBe(next)
  expect(tryCompleteTaskByCode).toHaveBeenCalledTimes(marked)
})

test('a submission sent again tells the time of the first', async () => {
  vi.useFakeTimers()
  const assignment = assignmentOf(level)
  vi.advanceTimersByTime(61_900)
  vi.mocked(httpPost).mockRejectedValueOnce(new Error('offline')).mockResolvedValue(12)
  await expect(assignment.submit([])).rejects.toThrow('offline')
  vi.advanceTimersByTime(600_000)
  await assignment.submit([])
  vi.useRealTimers()
  const body = { bookId: '7', unitId: '700', groupId: '70', useTime: 61, wordGroupCode: '2-5' }
  expect(vi.mocked(httpPost).mock.calls.map(([, sent]) => sent)).toEqual([body, body])
})

test.each([
  { query: {}, path: '/pk/clearPkUserWordMistake', body: [3, 1], notebook: '/pk/notebook' },
  {
    query: { bookId: '7', unitId: '700' },
    path: '/wordGroupRecord/clearUnitTestWordMistake',
    body: { wordIds: [3, 1], bookId: '7', unitId: '700' },
    notebook: '/pk/notebook?bookId=7&unitId=700',
  },
])('mistakes are cleared at $path', async ({ query, path, body, notebook }) => {
  vi.mocked(httpPost).mockResolvedValue(null)
  const assignment = assignmentOf({ ...query, data: encodeURIComponent('[{"name":"100%"}]') })
  expect(await assignment.words()).toEqual([{ name: '100%' }])
  expect(await assignment.submit([3, 1])).toBe(notebook)
  expect(httpPost).toHaveBeenCalledWith(path, body)
  assignment.leave?.([])
  expect(httpPost).toHaveBeenCalledTimes(1)
})
