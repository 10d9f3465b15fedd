import { computed, proxyRefs } from 'vue'
import type { Id } from '@/api/records'
import { usePage } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { fromParameter } from '@/shared/navigation/parameters'
import { useUserStore } from '@/store/user'

/**
 * Loads the record of a result page. After an exercise, the parameter `result` is its id, and the learner is the signed-in user. A shared
 * link has the parameters `userId` and `idName` instead, and can be opened by a guest. `record` is empty until `state` is 'loaded'.
 */
export function useSharedResult<Result>(idName: string, load: (userId: Id, id: Id) => Promise<Result | null | undefined>) {
  const page = usePage<Record<string, string | undefined>>()
  const { query } = page
  const isShared = !!query.userId
  const userId = (isShared ? query.userId : useUserStore().userInfo.id) ?? ''
  // The ids of a link remain strings: long ones would lose digits as numbers.
  const id = isShared ? (query[idName] ?? '') : (fromParameter(query.result) as Id)

  const result = useRecord(() => load(userId, id), { log: `${page.route} 接口调用失败:` })
  if (userId) page.onReady(() => void result.reload())

  return proxyRefs({
    isShared,
    record: computed((): Partial<Result> => result.data ?? {}),
    state: computed(() => result.state),
    /** The address to share, without a leading "/". On a page that was opened by a shared link, it is the address of the same result. */
    link: `${page.route}?userId=${encodeURIComponent(userId)}&${idName}=${encodeURIComponent(id)}`,
    reload: result.reload,
  })
}
