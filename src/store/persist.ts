import { watch, type Ref } from 'vue'
import { getStored, onStoredElsewhere, store } from '@/phone/storage'

/**
 * Keeps `state` under `key` as the JSON text of {`field`: state}: other pages read that text without
 * the store. What is stored is taken over, at first and when another window changes it; every change
 * is written back at once. A record that `fits` doesn't know counts as none.
 */
export function persist<T>(key: string, field: string, state: Ref<T>, fits: (stored: Record<string, unknown>) => boolean = () => true) {
  const takeOver = () => {
    try {
      const stored = (JSON.parse(String(getStored(key))) as Record<string, Record<string, unknown>> | null)?.[field]
      if (stored && typeof stored === 'object' && fits(stored)) state.value = stored as T
    } catch {
      // Nothing usable is stored: the state stays.
    }
  }
  takeOver()
  onStoredElsewhere(key, takeOver)
  watch(state, (value) => store(key, JSON.stringify({ [field]: value })), { deep: true, flush: 'sync' })
}
