import { watch, type Ref } from 'vue'
import { isRecord } from '@/http/fields'
import { getStored, onStoredElsewhere, readStoredRecord, store } from '@/phone/storage'

/**
 * Keeps `state` in the phone's storage. Loads the stored value at once, and again when another window changes it. Stores every change
 * of `state` at once.
 *
 * The value is stored under `key` as JSON text, such as '{"userInfo":{…}}' for the `field` "userInfo". A stored value that is not
 * `isValid` is ignored.
 */
export function persist<T>(key: string, field: string, state: Ref<T>, isValid: (stored: Record<string, unknown>) => boolean = () => true) {
  const load = () => {
    const stored = readStoredRecord(key)?.[field]
    if (isRecord(stored) && isValid(stored)) state.value = stored as T
  }
  load()
  onStoredElsewhere(key, load)
  const write = (value: T) => {
    const text = JSON.stringify({ [field]: value })
    // A value that was just loaded is not stored again: this could overwrite a newer value from another window.
    if (text !== getStored(key)) store(key, text)
  }
  watch(state, write, { deep: true, flush: 'sync' })
}
