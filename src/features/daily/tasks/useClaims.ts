import { reactive } from 'vue'
import { completeTask } from '@/api/parent'
import { toast } from '@/phone/screen'
import type { TaskRow } from './rows'

/** Claims the coins of done tasks, each task once at a time. `settled` brings the lists up to date. */
export function useClaims(settled: () => Promise<unknown>) {
  const running = reactive(new Set<TaskRow['id']>())

  async function claim(id: TaskRow['id']) {
    if (running.has(id)) return
    running.add(id)
    try {
      await completeTask({ taskId: id })
      toast('领取成功', { icon: 'success' })
      await settled()
    } catch (error) {
      console.error('领取任务奖励失败', error)
      toast((error as { message?: string } | undefined)?.message || '领取失败')
    } finally {
      running.delete(id)
    }
  }

  return { claim, isClaiming: (id: TaskRow['id']) => running.has(id) }
}
