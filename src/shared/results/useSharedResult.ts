import { computed, proxyRefs } from 'vue'
import type { Id } from '@/api/records'
import { usePage } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { fromParameter } from '@/shared/navigation/parameters'
import { useUserStore } from '@/store/user'

/**
 * The record of a result page: the learner's own, named by `result`, or the one of a shared link, named by
 * `userId` and the parameter `idName`, which needs nobody signed in. `record` is empty until `state` is 'loaded'.
 */
export function useSharedResult<Result>(idName: string, load: (userId: Id, id: Id) => Promise<Result | null | undefined>) {
  const page = usePage<Record<string, string | undefined>>()
  const { query } = page
  const isShared = !!query.userId
  const userId = (isShared ? query.userId : useUserStore().userInfo.id) ?? ''
  // A link's ids stay texts: read as numbers, long ones would lose digits.
  const id = isShared ? (query[idName] ?? '') : (fromParameter(query.result) as Id)

  const result = useRecord(() => load(userId, id), { log: `${page.route} 接口调用失败:` })
  if (userId) page.onReady(() => void result.reload())

  return proxyRefs({
    isShared,
    record: computed((): Partial<Result> => result.data ?? {}),
    state: computed(() => result.state),
    /** The link to this result, without a leading "/". Who was shown a result hands on that one. */
    link: `${page.route}?userId=${encodeURIComponent(userId)}&${idName}=${encodeURIComponent(id)}`,
    reload: result.reload,
  })
}
