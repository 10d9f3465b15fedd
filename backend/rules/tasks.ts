import type { TaskConfig, TaskItem } from '@/api/parent'
import type { TaskCode } from '@/shared/tasks/tasks'
import { Refusal } from '../refusal'
import { addParentFields, type Parent } from '../state'
import { grantCoins, today } from './ledger'

/* Reward tasks: daily ones, which start over at midnight, and some that can be done only once. */

interface Tasks {
  /** Statuses by task code. Those of `daily` are of the given day. */
  tasks: { day: string; daily: Record<string, number>; once: Record<string, number> }
}

declare module '../state' {
  interface Parent extends Tasks {}
}

addParentFields<Tasks>(() => ({ tasks: { day: '', daily: {}, once: {} } }))

type Code = keyof typeof TaskCode

interface Task extends Omit<TaskItem, 'status'> {
  taskCode: Code
  /** Only the server marks this task as done: the app must not report it. */
  byServer?: boolean
}

const dailyTasks: Task[] = [
  { id: 1, taskCode: 'LOGIN', taskName: '每日签到', rewardNum: 0, byServer: true },
  { id: 2, taskCode: 'WORD_STUDY', taskName: '完成一关单词学习', rewardNum: 5 },
  { id: 3, taskCode: 'SENTENCE_STUDY', taskName: '完成一关句子学习', rewardNum: 5 },
  { id: 4, taskCode: 'REVIEW_ONCE', taskName: '完成一次抗遗忘复习', rewardNum: 5 },
  { id: 5, taskCode: 'STUDY_TEN_MINUTES', taskName: '今日学习满10分钟', rewardNum: 5 },
  { id: 6, taskCode: 'AI_READING_STUDY', taskName: '完成一篇AI阅读', rewardNum: 5, byServer: true },
  { id: 7, taskCode: 'SHARE_DAILY_CHECKIN', taskName: '分享打卡日历', rewardNum: 3 },
  { id: 8, taskCode: 'STUDY_REPORT', taskName: '查看学习报告', rewardNum: 2 },
]

const growthTasks: Task[] = [
  { id: 101, taskCode: 'NEW_PARENT', taskName: '新人见面礼', rewardNum: 20 },
  { id: 102, taskCode: 'UPDATE_NICKNAME', taskName: '修改昵称', rewardNum: 5 },
  { id: 103, taskCode: 'UPDATE_IMAGE', taskName: '更换头像', rewardNum: 5 },
  { id: 104, taskCode: 'ADD_TUTOR', taskName: '添加助教老师', rewardNum: 10 },
]

const CLAIMABLE = 1
const CLAIMED = 2

/** Returns the stored statuses of the list that `task` is in. Clears those of the daily tasks on a new day. */
function statusesFor(parent: Parent, task: Task) {
  if (parent.tasks.day !== today()) parent.tasks = { ...parent.tasks, day: today(), daily: {} }
  return growthTasks.includes(task) ? parent.tasks.once : parent.tasks.daily
}

const statusOf = (parent: Parent, task: Task) => (statusesFor(parent, task)[task.taskCode] ?? 0) as TaskItem['status']

export function tasksOf(parent: Parent): TaskConfig {
  const rows = (tasks: Task[]) => tasks.map((task) => ({ ...task, status: statusOf(parent, task) }))
  return { todayTask: rows(dailyTasks), disposableTask: rows(growthTasks) }
}

function taskById(id: unknown) {
  const task = [...dailyTasks, ...growthTasks].find((known) => known.id === Number(id))
  if (!task) throw new Refusal('没有找到这个任务')
  return task
}

function markClaimable(parent: Parent, task: Task) {
  if (statusOf(parent, task) === 0) statusesFor(parent, task)[task.taskCode] = task.rewardNum ? CLAIMABLE : CLAIMED
}

/** Marks a task as done. Called when the server itself notices this, for example at the daily sign-in. */
export function reportTask(parent: Parent, code: Code) {
  markClaimable(
    parent,
    [...dailyTasks, ...growthTasks].find(({ taskCode }) => taskCode === code)!,
  )
}

/** Marks a task as done. Called when the app reports this; a second report changes nothing. */
export function reportTaskById(parent: Parent, id: unknown) {
  const task = taskById(id)
  if (task.byServer) throw new Refusal('该任务由系统自动完成')
  markClaimable(parent, task)
}

export function claimTask(parent: Parent, id: unknown) {
  const task = taskById(id)
  const status = statusOf(parent, task)
  if (status !== CLAIMABLE) throw new Refusal(status === CLAIMED ? '奖励已领取' : '任务还未完成')
  statusesFor(parent, task)[task.taskCode] = CLAIMED
  grantCoins(parent, task.rewardNum, `任务奖励：${task.taskName}`)
}
