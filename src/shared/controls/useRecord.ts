import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import { tellFailure, type FailureOptions } from './failure'

/** What stands in the place of the record: nothing asked for yet, at work, the record, none on the server, or a failure. */
export type RecordState = 'new' | 'loading' | 'there' | 'empty' | 'failed'

/**
 * One record of the server, fetched anew as often as it is asked for; the latest answer counts.
 *
 * `reload` brings up to date what is shown, which stays until its successor is there, and stays when
 * none comes. `restart` takes it away at once, for another choice. An answer without a record is
 * `empty`; a `load` that throws, also while it reads the answer, has failed.
 */
export function useRecord<Data>(load: () => Promise<Data | null | undefined>, options: FailureOptions = {}) {
  let run = 0

  const record = shallowReactive({
    data: undefined as Data | undefined,
    state: 'new' as RecordState,
    /** Gives whether the server has answered. */
    async reload() {
      const mine = ++run
      if (record.state === 'new' || record.state === 'failed') record.state = 'loading'
      try {
        const data = await load()
        if (mine !== run) return false
        Object.assign(record, { data: data ?? undefined, state: data == null ? 'empty' : 'there' })
        return true
      } catch (error) {
        if (mine !== run) return false
        if (record.state === 'loading') record.state = 'failed'
        tellFailure(error, options)
        return false
      }
    },
    restart() {
      record.clear()
      return record.reload()
    },
    /** No record, and none asked for; an answer on its way is dropped. */
    clear() {
      run++
      Object.assign(record, { data: undefined, state: 'new' })
    },
  })

  // Equal to nothing, not even to itself: no answer counts any more.
  if (getCurrentScope()) onScopeDispose(() => (run = NaN))
  return record
}
