import { watch, type Ref } from 'vue'
import { isRecord } from '@/http/fields'
import { onStoredElsewhere, readStoredRecord, store } from '@/phone/storage'

/**
 * Keeps `state` under `key` as the JSON text of {`field`: state}: other pages read that text without
 * the store. What is stored is taken over, at first and when another window changes it; every change
 * is written back at once. A record that `fits` doesn't know counts as none.
 */
export function persist<T>(key: string, field: string, state: Ref<T>, fits: (stored: Record<string, unknown>) => boolean = () => true) {
  const takeOver = () => {
    const stored = readStoredRecord(key)?.[field]
    if (isRecord(stored) && fits(stored)) state.value = stored as T
  }
  takeOver()
  onStoredElsewhere(key, takeOver)
  watch(state, (value) => store(key, JSON.stringify({ [field]: value })), { deep: true, flush: 'sync' })
}
