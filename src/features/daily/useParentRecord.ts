import { watch } from 'vue'
import { useRecord } from '@/shared/controls/useRecord'
import { useUserStore } from '@/store/user'

/** A record of the signed-in parent, of which nothing is left for whoever uses the phone next. */
export function useParentRecord<Data>(...how: Parameters<typeof useRecord<Data>>) {
  const user = useUserStore()
  const record = useRecord(...how)
  watch(() => user.userInfo.userId, record.clear, { flush: 'sync' })
  return record
}
