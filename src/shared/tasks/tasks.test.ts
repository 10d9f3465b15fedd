/*
 * Checks the reporting of finished tasks, the loading of the task lists and the helpers for the
 * task centre, with the parent and student APIs mocked. A report looks up an open task by its code
 * in the lists from `getTaskConfig` and sends its id with `updateTaskStatus`. The tests of reports
 * therefore set what the first returns, and then look at the result or at the calls of the second.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getTaskConfig, updateTaskStatus, type TaskItem } from '@/api/parent'
import { getCachedUserId } from '@/api/student'
import {
  filterDailyTasks,
  formatTaskRewardText,
  loadTasks,
  resolveTaskNavigateUrl,
  sortTaskList,
  tryCompleteTaskByCode,
  unwrapTaskConfig,
} from './tasks'

vi.mock('@/api/parent')
vi.mock('@/api/student')

const task = (id: number, taskCode: string, status: unknown = 0) =>
  ({ id, taskCode, taskName: '', status, rewardNum: 5 }) as unknown as TaskItem

beforeEach(() => {
  // Comes first, as it would also remove the signed-in parent set below.
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(getCachedUserId).mockReturnValue(7)
})

// Codes match regardless of case and outer spaces. Status '1' or 2 blocks a report, but the
// unknown 3 doesn't.
test.each([
  ['an open task, also if its code has another case or spaces', task(1, ' Word_Study '), true],
  ['a task that is done', task(1, 'WORD_STUDY', '1'), false],
  ['a task whose reward was collected', task(1, 'WORD_STUDY', 2), false],
  ['a task with an unknown status', task(1, 'WORD_STUDY', 3), true],
  ['another task', task(1, 'REVIEW_ONCE'), false],
])('a report completes %s: %o → %s', async (_, listed, isCompleted) => {
  vi.mocked(getTaskConfig).mockResolvedValue({ todayTask: [listed], disposableTask: [task(2, 'LOGIN')] })
  expect(await tryCompleteTaskByCode(' word_study')).toBe(isCompleted)
  expect(vi.mocked(updateTaskStatus).mock.calls).toEqual(isCompleted ? [[{ taskId: 1, status: 1 }]] : [])
})

test('without a signed-in parent nothing is sent', async () => {
  vi.mocked(getCachedUserId).mockReturnValue(undefined)
  expect(await tryCompleteTaskByCode('WORD_STUDY')).toBe(false)
  expect(getTaskConfig).not.toHaveBeenCalled()
})

test('a task is not reported twice at the same time; a failed report can be repeated', async () => {
  vi.mocked(getTaskConfig).mockResolvedValue({ todayTask: [task(1, 'WORD_STUDY')], disposableTask: [] })
  // Later holds the `reject` of the first report, so that the test decides when it fails.
  let refuse = (_: Error) => {}
  vi.mocked(updateTaskStatus).mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)))
  const first = tryCompleteTaskByCode('WORD_STUDY')
  // The report is sent only after the task list has arrived, so wait until it is under way.
  await vi.waitFor(() => expect(updateTaskStatus).toHaveBeenCalled())
  expect(await tryCompleteTaskByCode('WORD_STUDY')).toBe(false)
  refuse(new Error('offline'))
  expect(await first).toBe(false)
  expect(await tryCompleteTaskByCode('WORD_STUDY')).toBe(true)
})

test('a report without an answer is repeated when the tasks are loaded, but only for the same parent on the same day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.mocked(getTaskConfig).mockResolvedValue({ todayTask: [task(1, 'REVIEW_ONCE')], disposableTask: [] })
  // The first report is one call, and `loadTasks` adds another if it repeats it: 2 means repeated,
  // 1 means not.
  const reportsAfter = async (change: () => unknown) => {
    vi.mocked(updateTaskStatus).mockReset().mockRejectedValueOnce({ errMsg: 'request:fail' })
    await tryCompleteTaskByCode('REVIEW_ONCE')
    change()
    await loadTasks()
    return vi.mocked(updateTaskStatus).mock.calls.length
  }
  expect(await reportsAfter(() => {})).toBe(2)
  expect(await reportsAfter(() => vi.mocked(getCachedUserId).mockReturnValue(8))).toBe(1)
  // The parent is still 8 from the case above, for the report as well as the loading, so only the
  // day differs.
  expect(await reportsAfter(() => vi.setSystemTime(Date.now() + 86_400_000))).toBe(1)
  vi.useRealTimers()
})

test('`loadTasks` waits for a pending report, but at most 3 seconds', async () => {
  vi.useFakeTimers()
  const done = new Set<number>()
  // The status is worked out at each request: 1 if the report has arrived by then, otherwise 0. It
  // thus shows whether `loadTasks` asked for the list before or after that.
  vi.mocked(getTaskConfig).mockImplementation(async () => ({ todayTask: [task(1, 'WORD_STUDY', +done.has(1))], disposableTask: [] }))
  vi.mocked(updateTaskStatus).mockImplementationOnce(() => new Promise((arrive) => setTimeout(() => (done.add(1), arrive()), 1000)))
  void tryCompleteTaskByCode('WORD_STUDY')
  const lists = loadTasks()
  await vi.advanceTimersByTimeAsync(1000)
  expect(await lists).toMatchObject({ todayTask: [{ status: 1 }] })

  done.clear()
  // Never settles, so `loadTasks` must give up waiting and return the task as still open.
  vi.mocked(updateTaskStatus).mockReturnValueOnce(new Promise(() => {}))
  void tryCompleteTaskByCode('WORD_STUDY')
  const next = loadTasks()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await next).toMatchObject({ todayTask: [{ status: 0 }] })
  vi.useRealTimers()
})

// A known code decides before the name: REVIEW_ONCE opens the forgetting curve although its name
// here is about learning words. With an empty or unknown code, the name decides. "toString" must
// not be found as an inherited property of an object.
test.each([
  ['REVIEW_ONCE', '单词学习', '/pkg-study/forgetting-curve/index'],
  ['LOGIN', '每日登录', null],
  ['', '单词学习10分钟', '/pkg-study/wordlearning/index'],
  ['NEW_ONE', '今日学习满十分钟', '/pages/index/index'],
  ['NEW_ONE', '复习单词听写', null],
  ['NEW_ONE', '复习一组单词', '/pkg-study/forgetting-curve/index'],
  ['NEW_ONE', '添加老师', '/pkg-extra/reading-camp/index?from=task'],
  ['toString', 'ai阅读', null],
])('task %s "%s" opens %s', (taskCode, taskName, page) => {
  expect(resolveTaskNavigateUrl({ taskCode, taskName })).toBe(page)
})

test('filters, sorts and formats the tasks for the task centre', () => {
  const tasks = [task(1, 'A', 2), task(2, ' login'), task(3, 'B', '1'), task(4, 'C')]
  // The login task is dropped despite its space and lower case. Open tasks come first, then those
  // with status 1, then those with 2.
  expect(sortTaskList(filterDailyTasks(tasks)).map(({ id }) => id)).toEqual([4, 3, 1])
  expect([5, '5', 0, -3, null, 'x'].map(formatTaskRewardText)).toEqual(['+5', '+5', '', '', '', ''])
  expect(unwrapTaskConfig({ data: { todayTask: tasks, disposableTask: 'none' } })).toEqual({ todayTask: tasks, disposableTask: [] })
})
