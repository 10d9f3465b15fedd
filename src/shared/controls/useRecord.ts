import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import { reportFailure, type FailureOptions } from './failure'

/** `new`: not requested yet. `empty`: the server has no such record. */
export type RecordState = 'new' | 'loading' | 'loaded' | 'empty' | 'failed'

/**
 * Loads one record from the server. If several requests overlap, only the latest one counts.
 *
 * `reload` keeps the old record until the new one has arrived, and also if the request fails. `restart` removes the old record at once:
 * for another day or another filter.
 */
export function useRecord<Data>(load: () => Promise<Data | null | undefined>, options: FailureOptions = {}) {
  /** Number of the latest request. */
  let latest = 0

  const record = shallowReactive({
    data: undefined as Data | undefined,
    state: 'new' as RecordState,
    /** Returns false if the request fails, or if its answer is ignored because of a later request. */
    async reload() {
      const request = ++latest
      if (record.state === 'new' || record.state === 'failed') record.state = 'loading'
      try {
        const data = await load()
        if (request !== latest) return false
        Object.assign(record, { data: data ?? undefined, state: data == null ? 'empty' : 'loaded' })
        return true
      } catch (error) {
        if (request !== latest) return false
        if (record.state === 'loading') record.state = 'failed'
        reportFailure(error, options)
        return false
      }
    },
    restart() {
      record.clear()
      return record.reload()
    },
    /** Removes the record. If a request is pending, its answer is ignored. */
    clear() {
      latest++
      Object.assign(record, { data: undefined, state: 'new' })
    },
  })

  // When the page closes, ignore all answers: no request number equals NaN.
  if (getCurrentScope()) onScopeDispose(() => (latest = NaN))
  return record
}
