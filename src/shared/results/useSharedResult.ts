import { shallowReactive } from 'vue'
import type { Id } from '@/api/records'
import { usePage } from '@/phone/pages'
import { decodeOnce } from '@/shared/navigation/decode'
import { fromParameter } from '@/shared/navigation/parameters'
import { useUserStore } from '@/store/user'

/**
 * The record of a result page: the learner's own, named by `result`, or the one of a shared link, named by
 * `userId` and the parameter `idName`, which needs nobody signed in. It stays empty when it can't be read.
 */
export function useSharedResult<Result>(idName: string, load: (userId: Id, id: Id) => Promise<Result | null | undefined>) {
  const page = usePage<Record<string, string | undefined>>()
  const { query } = page
  const isShared = !!query.userId
  const userId = (isShared ? decodeOnce(query.userId ?? '') : useUserStore().userInfo.id) ?? ''
  // A link's ids stay texts: read as numbers, long ones would lose digits.
  const id = isShared ? decodeOnce(query[idName] ?? '') : (fromParameter(query.result) as Id)

  const result = shallowReactive({
    isShared,
    record: {} as Partial<Result>,
    failed: false,
    /** The link to this result, without a leading "/". Who was shown a result hands on that one. */
    link: `${page.route}?userId=${encodeURIComponent(userId)}&${idName}=${encodeURIComponent(id)}`,
    reload,
  })

  async function reload() {
    if (!userId) return
    result.failed = false
    try {
      result.record = (await load(userId, id)) ?? {}
    } catch (error) {
      console.error(`${page.route} 接口调用失败:`, error)
      result.failed = true
    }
  }
  page.onReady(reload)
  return result
}
