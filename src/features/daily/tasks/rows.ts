import type { TaskItem } from '@/api/parent'
import { filterDailyTasks, normalizeTaskStatus, sortTaskList } from '@/shared/tasks/tasks'

/** A row of the task list: a task from the server, or the daily sign-in. */
export type TaskRow = Partial<Omit<TaskItem, 'id'>> & { id: number | string; isSignIn?: boolean }

export const signInRow = (signedToday: boolean): TaskRow => ({
  id: 'sign-in',
  taskName: '签到',
  isSignIn: true,
  status: signedToday ? 2 : 0,
})

export const taskRows = (tasks: TaskItem[]): TaskRow[] =>
  sortTaskList(filterDailyTasks(tasks).map((task) => ({ ...task, status: normalizeTaskStatus(task.status) })))

/** Returns the text and the look of a row's button. `go` opens the task's page, `claim` collects its coins, `claimed` does nothing. */
export function buttonOf({ isSignIn, status }: TaskRow, isClaiming: boolean) {
  if (isSignIn === true) return status === 2 ? { text: '已签到', look: 'claimed' } : { text: '去签到', look: 'go' }
  if (status === 2) return { text: '已领取', look: 'claimed' }
  if (status === 1) return { text: isClaiming ? '领取中...' : '领取', look: 'claim' }
  return { text: '去完成', look: 'go' }
}
