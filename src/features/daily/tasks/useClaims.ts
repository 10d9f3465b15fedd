/*
 * Claims each task at most once at a time: `claimingIds` blocks a repeated tap on one task while
 * leaving the others free, and being reactive, it also lets `isClaiming` update the buttons.
 */
import { reactive } from 'vue'
import { completeTask, getTaskConfig } from '@/api/parent'
import { toast } from '@/phone/screen'
import { useCheckedSend } from '@/shared/errands/useCheckedSend'
import { normalizeTaskStatus, unwrapTaskConfig } from '@/shared/tasks/tasks'
import type { TaskRow } from './rows'

/**
 * Looks in a newly requested task list, not in the row on the page. Status 2 is the one for which
 * `buttonOf` shows 已领取.
 */
async function isClaimed({ taskId }: { taskId: TaskRow['id'] }) {
  const { todayTask, disposableTask } = unwrapTaskConfig(await getTaskConfig())
  return [...todayTask, ...disposableTask].some(({ id, status }) => id === taskId && normalizeTaskStatus(status) === 2)
}

/** Claims the coins of completed tasks. Ignores a second tap while a task's coins are being claimed. */
export function useClaims(onClaimed: () => Promise<unknown>) {
  const claimingIds = reactive(new Set<TaskRow['id']>())
  const claimReward = useCheckedSend(completeTask, isClaimed, '领取失败')

  async function claim(id: TaskRow['id']) {
    if (claimingIds.has(id)) return
    claimingIds.add(id)
    try {
      await claimReward({ taskId: id })
      toast('领取成功', { icon: 'success' })
      await onClaimed()
    } catch (error) {
      console.error('领取任务奖励失败', error)
    } finally {
      // Runs after a failure too, so the task can be tapped again. After a success, the id stays
      // until `onClaimed` has settled.
      claimingIds.delete(id)
    }
  }

  return { claim, isClaiming: (id: TaskRow['id']) => claimingIds.has(id) }
}
