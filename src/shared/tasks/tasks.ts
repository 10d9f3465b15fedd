import { shallowRef } from 'vue'
import { getTaskConfig, updateTaskStatus, type TaskConfig, type TaskItem, type TaskStatus } from '@/api/parent'
import { getCachedUserId } from '@/api/student'
import { removeStored, storedKeys } from '@/phone/storage'
import { waitAtMost } from '@/shared/time/waitAtMost'

/*
 * Reward tasks. A page that sees a task's deed done reports it here and goes on: a report never
 * fails, and never bothers a task that is done already.
 */

/** Where each task is done, by its code. */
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

/** For tasks whose code the app doesn't know: the first rule whose words the name holds decides. */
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

/** The page where a task is done, or null when none is known. */
export function resolveTaskNavigateUrl({ taskCode, taskName }: Partial<TaskItem>): string | null {
  const code = normalizeCode(taskCode)
  const page = Object.hasOwn(TASK_PAGES, code) ? TASK_PAGES[code as Code] : null
  if (page) return page
  const byName = PAGES_BY_NAME.find(([words]) => words.test(taskName ?? ''))?.[1]
  return byName ? TASK_PAGES[byName] : null
}

/** The sign-in has a row of its own in the daily list. */
export const filterDailyTasks = <T extends Pick<TaskItem, 'taskCode'>>(tasks: T[]) =>
  tasks.filter(({ taskCode }) => normalizeCode(taskCode) !== TaskCode.LOGIN)

/** To do, claimable, claimed. */
export const sortTaskList = <T extends Pick<TaskItem, 'status'>>(tasks: T[]) =>
  [...tasks].sort((one, other) => normalizeTaskStatus(one.status) - normalizeTaskStatus(other.status))

export const formatTaskRewardText = (rewardNum: unknown) => (Number(rewardNum) > 0 ? `+${Number(rewardNum)}` : '')

const listOf = (value: unknown) => (Array.isArray(value) ? (value as TaskItem[]) : [])

/** The two lists of an answer, which may stand once more in its `data`. */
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

/** How long the task lists wait for reports, in milliseconds. */
const REPORT_TIMEOUT = 3000
/** Those on their way. */
const reports = new Set<Promise<unknown>>()

function follow<Outcome>(report: Promise<Outcome>) {
  reports.add(report)
  return report.finally(() => reports.delete(report))
}

/** The lists as the parent knows them: a task whose report is still on its way is done in them. */
export async function loadTasks() {
  if (reports.size) await waitAtMost(REPORT_TIMEOUT, Promise.all(reports))
  return unwrapTaskConfig(await getTaskConfig())
}

/** Counts the reports that made a reward ready. Lists that were loaded before are out of date. */
export const rewardsReady = shallowRef(0)

/** Codes whose report is on its way. */
const completingCodes = new Set<string>()

/** Reports the task of that code done. Gives whether the server now holds its reward ready. */
async function tryMarkTaskClaimable(taskCode: string, config?: TaskConfig | null) {
  const code = normalizeCode(taskCode)
  if (!getCachedUserId() || !code || completingCodes.has(code)) return false
  const tasks = config ?? (await fetchTaskConfigFromServer())
  const task = tasks && findTaskByCodeInConfig(code, tasks)
  if (!task || normalizeTaskStatus(task.status) !== 0) return false

  completingCodes.add(code)
  try {
    await updateTaskStatus({ taskId: task.id, status: 1 })
    rewardsReady.value++
    return true
  } catch (error) {
    console.error('[task] 更新任务状态', code, '失败', error)
    return false
  } finally {
    completingCodes.delete(code)
  }
}

export const tryCompleteTaskByCode = (taskCode: string) => follow(tryMarkTaskClaimable(taskCode))

async function reportWelcome() {
  const config = await fetchTaskConfigFromServer()
  if (config) await tryMarkTaskClaimable(TaskCode.NEW_PARENT, config)
}

/** The welcome task is done by signing in. */
export const handleTasksAfterLogin = () => follow(reportWelcome())

/** Earlier versions kept the lists in storage. */
export function clearLegacyTaskConfigCache() {
  for (const key of storedKeys()) if (key.startsWith('TASK_CONFIG_CACHE_')) removeStored(key)
}
