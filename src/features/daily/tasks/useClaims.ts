import { reactive } from 'vue'
import { completeTask, getTaskConfig } from '@/api/parent'
import { toast } from '@/phone/screen'
import { useCheckedSend } from '@/shared/errands/useCheckedSend'
import { normalizeTaskStatus, unwrapTaskConfig } from '@/shared/tasks/tasks'
import type { TaskRow } from './rows'

async function isClaimed({ taskId }: { taskId: TaskRow['id'] }) {
  const { todayTask, disposableTask } = unwrapTaskConfig(await getTaskConfig())
  return [...todayTask, ...disposableTask].some(({ id, status }) => id === taskId && normalizeTaskStatus(status) === 2)
}

/** Claims the coins of done tasks, each task once at a time. `settled` brings the lists up to date. */
export function useClaims(settled: () => Promise<unknown>) {
  const running = reactive(new Set<TaskRow['id']>())
  const claimReward = useCheckedSend(completeTask, isClaimed, '领取失败')

  async function claim(id: TaskRow['id']) {
    if (running.has(id)) return
    running.add(id)
    try {
      await claimReward({ taskId: id })
      toast('领取成功', { icon: 'success' })
      await settled()
    } catch (error) {
      console.error('领取任务奖励失败', error)
    } finally {
      running.delete(id)
    }
  }

  return { claim, isClaiming: (id: TaskRow['id']) => running.has(id) }
}
