import { watch } from 'vue'
import { useRecord } from '@/shared/controls/useRecord'
import { useUserStore } from '@/store/user'

/** Like `useRecord`, for data of the signed-in parent: the record is removed when they sign out. */
export function useParentRecord<Data>(...options: Parameters<typeof useRecord<Data>>) {
  const user = useUserStore()
  const record = useRecord(...options)
  watch(() => user.userInfo.userId, record.clear, { flush: 'sync' })
  return record
}
