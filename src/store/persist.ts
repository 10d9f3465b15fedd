import { watch, type Ref } from 'vue'
import { isRecord } from '@/http/fields'
import { getStored, onStoredElsewhere, readStoredRecord, store } from '@/phone/storage'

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
  const write = (value: T) => {
    const text = JSON.stringify({ [field]: value })
    // What was just taken over from another window may have been replaced there since.
    if (text !== getStored(key)) store(key, text)
  }
  watch(state, write, { deep: true, flush: 'sync' })
}
