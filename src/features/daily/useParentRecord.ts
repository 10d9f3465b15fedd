import { reactive, shallowRef, watch } from 'vue'
import { useUserStore } from '@/store/user'

/**
 * What `load` answered last for the signed-in parent. Of requests that overtake each other only the
 * latest counts, the earlier record stands until its answer is there, and nothing of it is left for
 * whoever uses the phone next. `reload` gives whether the request succeeded.
 */
export function useParentRecord<Args extends unknown[], Answer>(
  load: (...args: Args) => Promise<Answer>,
  onError: (error: unknown) => void = () => {},
) {
  const user = useUserStore()
  const record = shallowRef<Answer>()
  const loading = shallowRef(false)
  let latest = 0

  async function reload(...args: Args) {
    const mine = ++latest
    loading.value = true
    try {
      const answer = await load(...args)
      if (mine === latest) record.value = answer ?? undefined
      return true
    } catch (error) {
      if (mine === latest) onError(error)
      return false
    } finally {
      if (mine === latest) loading.value = false
    }
  }

  function forget() {
    latest++
    record.value = undefined
    loading.value = false
  }
  watch(() => user.userInfo.userId, forget, { flush: 'sync' })

  return reactive({ record, loading, reload })
}
