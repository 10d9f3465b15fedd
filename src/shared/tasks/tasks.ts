import { shallowRef } from 'vue'
import { getTaskConfig, updateTaskStatus, type TaskConfig, type TaskItem, type TaskStatus } from '@/api/parent'
import { getCachedUserId } from '@/api/student'
import { isRefusal } from '@/http/messages'
import { removeStored, storedKeys } from '@/phone/storage'
import { waitAtMost } from '@/shared/time/waitAtMost'

/*
 * Reward tasks, such as "study words" or "share the calendar". When the child or the parent has done one, the page reports it with
 * `tryCompleteTaskByCode`, and the parent can collect the reward. This function never throws, and ignores tasks that are done already, so
 * pages need not wait for it.
 */

/** The page that opens when the parent taps a task. `null`: none. */
const TASK_PAGES = {
  WORD_STUDY: '/pkg-study/wordlearning/index',
  SENTENCE_STUDY: '/pkg-study/juzilearning/index',
  REVIEW_ONCE: '/pkg-study/forgetting-curve/index',
  SHARE_DAILY_CHECKIN: '/check-calendar/index',
  STUDY_TEN_MINUTES: '/pages/index/index',
  AI_READING_STUDY: '/pkg-study/reading-guide/index',
  STUDY_REPORT: '/pkg-study/record/index',
  LOGIN: null,
  ADD_TUTOR: '/pkg-extra/reading-camp/index?from=task',
  UPDATE_NICKNAME: '/pkg-extra/info/index',
  UPDATE_IMAGE: '/pkg-extra/info/index',
  NEW_PARENT: '/pages/index/index',
} as const

type Code = keyof typeof TASK_PAGES
export const TaskCode = Object.fromEntries(Object.keys(TASK_PAGES).map((code) => [code, code])) as { [Key in Code]: Key }

/** Finds the page of a task with an unknown code by the task's name. The first match counts. */
const PAGES_BY_NAME: [RegExp, Code][] = [
  [/单词学习|单词闯/, 'WORD_STUDY'],
  [/句子学习|句子闯/, 'SENTENCE_STUDY'],
  [/抗遗忘|^(?!.*单词听写).*复习/s, 'REVIEW_ONCE'],
  [/日历|打卡/, 'SHARE_DAILY_CHECKIN'],
  [/^(?=.*学习).*分钟/s, 'STUDY_TEN_MINUTES'],
  [/Ai阅读|AI阅读/, 'AI_READING_STUDY'],
  [/学习报告/, 'STUDY_REPORT'],
  [/助教|添加老师/, 'ADD_TUTOR'],
  [/昵称|头像/, 'UPDATE_NICKNAME'],
  [/新人/, 'NEW_PARENT'],
]

const normalizeCode = (code: unknown) =>
  String(code ?? '')
    .trim()
    .toUpperCase()

export const normalizeTaskStatus = (status: unknown): TaskStatus => ([1, 2] as const).find((known) => known === Number(status)) ?? 0

/** Returns the page that opens when the parent taps the task, or null. */
export function resolveTaskNavigateUrl({ taskCode, taskName }: Partial<TaskItem>): string | null {
  const code = normalizeCode(taskCode)
  const page = Object.hasOwn(TASK_PAGES, code) ? TASK_PAGES[code as Code] : null
  if (page) return page
  const byName = PAGES_BY_NAME.find(([words]) => words.test(taskName ?? ''))?.[1]
  return byName ? TASK_PAGES[byName] : null
}

/** Removes the task of the daily sign-in, which the page shows separately. */
export const filterDailyTasks = <T extends Pick<TaskItem, 'taskCode'>>(tasks: T[]) =>
  tasks.filter(({ taskCode }) => normalizeCode(taskCode) !== TaskCode.LOGIN)

/** Sorts the tasks: first those to do, then those with a reward to collect, then those whose reward was collected. */
export const sortTaskList = <T extends Pick<TaskItem, 'status'>>(tasks: T[]) =>
  [...tasks].sort((one, other) => normalizeTaskStatus(one.status) - normalizeTaskStatus(other.status))

export const formatTaskRewardText = (rewardNum: unknown) => (Number(rewardNum) > 0 ? `+${Number(rewardNum)}` : '')

const listOf = (value: unknown) => (Array.isArray(value) ? (value as TaskItem[]) : [])

/** Returns the two lists of tasks. The server sends them directly or in a field `data`. */
export function unwrapTaskConfig(answer: unknown): TaskConfig {
  const outer = (answer ?? {}) as { data?: unknown }
  const lists = (outer.data ?? outer) as Partial<Record<keyof TaskConfig, unknown>>
  return { todayTask: listOf(lists.todayTask), disposableTask: listOf(lists.disposableTask) }
}

function findTaskByCodeInConfig(taskCode: unknown, { todayTask, disposableTask }: TaskConfig) {
  const code = normalizeCode(taskCode)
  return [...todayTask, ...disposableTask].find((task) => normalizeCode(task.taskCode) === code) ?? null
}

async function fetchTaskConfigFromServer() {
  if (!getCachedUserId()) return null
  try {
    return unwrapTaskConfig(await getTaskConfig())
  } catch (error) {
    console.error('[task] 获取任务列表失败', error)
    return null
  }
}

/** `loadTasks` waits this long for pending reports, in milliseconds. */
const REPORT_TIMEOUT = 3000
const pendingReports = new Set<Promise<unknown>>()

function trackReport<Outcome>(report: Promise<Outcome>) {
  pendingReports.add(report)
  return report.finally(() => pendingReports.delete(report))
}

/**
 * Codes of the tasks whose reports got no answer, each with the parent and the day. The reports are repeated on the same day: the child may
 * have nothing left to review, and could not do the task again.
 */
const failedReports = new Map<string, string>()
const parentAndDay = () => `${getCachedUserId()} ${new Date().toDateString()}`

function repeatFailedReports() {
  const reports = [...failedReports]
  failedReports.clear()
  for (const [code, failedFor] of reports) if (failedFor === parentAndDay()) void tryCompleteTaskByCode(code)
}

/**
 * Loads the lists of tasks. Repeats failed reports and waits for pending ones before, so that a task that was completed is not listed as
 * open.
 */
export async function loadTasks() {
  repeatFailedReports()
  if (pendingReports.size) await waitAtMost(REPORT_TIMEOUT, Promise.all(pendingReports))
  return unwrapTaskConfig(await getTaskConfig())
}

/** Increases with each new reward that can be collected. Pages watch it to reload their tasks. */
export const rewardsReady = shallowRef(0)

/** Codes of the tasks that are being reported. */
const completingCodes = new Set<string>()

/** Reports a task as done. Returns whether that made its reward available: false if it was done before, or if the request failed. */
async function tryMarkTaskClaimable(taskCode: string, config?: TaskConfig | null) {
  const code = normalizeCode(taskCode)
  if (!getCachedUserId() || !code || completingCodes.has(code)) return false
  failedReports.delete(code)
  const tasks = config ?? (await fetchTaskConfigFromServer())
  if (!tasks) failedReports.set(code, parentAndDay())
  const task = tasks && findTaskByCodeInConfig(code, tasks)
  if (!task || normalizeTaskStatus(task.status) !== 0) return false

  completingCodes.add(code)
  try {
    await updateTaskStatus({ taskId: task.id, status: 1 })
    rewardsReady.value++
    return true
  } catch (error) {
    console.error('[task] 更新任务状态', code, '失败', error)
    if (!isRefusal(error)) failedReports.set(code, parentAndDay())
    return false
  } finally {
    completingCodes.delete(code)
  }
}

export const tryCompleteTaskByCode = (taskCode: string) => trackReport(tryMarkTaskClaimable(taskCode))

async function reportNewParent() {
  const config = await fetchTaskConfigFromServer()
  if (config) await tryMarkTaskClaimable(TaskCode.NEW_PARENT, config)
}

/** Reports the task for new parents, which is completed by signing in. */
export const handleTasksAfterLogin = () => trackReport(reportNewParent())

/** Removes the lists that earlier versions of the app have stored. */
export function clearLegacyTaskConfigCache() {
  for (const key of storedKeys()) if (key.startsWith('TASK_CONFIG_CACHE_')) removeStored(key)
}
