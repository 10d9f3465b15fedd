import { getCachedUserId } from '@/api/student'
import { getStored, readStoredRecord, removeStored, storedKeys } from '@/phone/storage'
import { keepState, open, type Errand } from './journal'

/* Version 1.0.6 kept errands in one list, half-done work under names of its own, and neither with its parent. */

const ERRANDS = 'OPEN_ERRANDS'
const HALF_DONE = 'HALF_DONE '
const READING_TIME = 'branchReading_time_'

type EarlierErrand = Omit<Errand, 'matter' | 'state'> & { halfDone?: { place: string; state: unknown } }

const matterOf = (place: string) => place.replace(HALF_DONE, '')

/** Gives what that version has left to whoever is signed in when this one first starts. */
export function adoptEarlierWork() {
  if (!getCachedUserId()) return
  for (const { halfDone, ...errand } of Object.values(readStoredRecord<EarlierErrand[]>(ERRANDS) ?? []))
    open({ ...errand, ...(halfDone && { matter: matterOf(halfDone.place), state: halfDone.state }) })
  removeStored(ERRANDS)
  for (const place of storedKeys().filter((name) => name.startsWith(HALF_DONE) || name.startsWith(READING_TIME))) {
    keepState(matterOf(place), getStored(place))
    removeStored(place)
  }
}
