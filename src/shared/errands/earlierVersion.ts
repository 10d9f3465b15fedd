import { getCachedUserId } from '@/api/student'
import { isRecord } from '@/http/fields'
import { getStored, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'
import { keepState, open, STORED, type ErrandEntry } from './journal'

/* Version 1.0.6 kept errands in one list, half-done work under names of its own, and neither with its parent. */

const ERRANDS = 'OPEN_ERRANDS'
const HALF_DONE = 'HALF_DONE '
const READING_TIME = 'branchReading_time_'

interface EarlierErrand extends Omit<ErrandEntry, 'matter' | 'state' | 'kind'> {
  /** A pay password was left out. */
  asks: boolean
  halfDone?: { place: string; state: unknown }
}

const matterOf = (place: string) => place.replace(HALF_DONE, '')

function kindOf({ from, asks, orderId }: EarlierErrand) {
  if (from !== undefined) return 'work'
  return asks || orderId !== undefined ? 'purchase' : 'other'
}

/** The first journals did not say of what kind an errand is. */
function completeJournal() {
  for (const name of storedKeys().filter((key) => key.startsWith(STORED))) {
    const entry = readStoredRecord<EarlierErrand>(name)
    if (entry && 'asks' in entry && !('kind' in entry)) store(name, { ...entry, kind: kindOf(entry) })
  }
}

/** Gives what that version has left to whoever is signed in when this one first starts. */
export function adoptEarlierWork() {
  completeJournal()
  if (!getCachedUserId()) return
  for (const errand of Object.values(readStoredRecord<EarlierErrand[]>(ERRANDS) ?? []).filter(isRecord) as unknown as EarlierErrand[]) {
    const { halfDone, ...entry } = errand
    open({ ...entry, kind: kindOf(errand), ...(halfDone && { matter: matterOf(halfDone.place), state: halfDone.state }) })
  }
  removeStored(ERRANDS)
  for (const place of storedKeys().filter((name) => name.startsWith(HALF_DONE) || name.startsWith(READING_TIME))) {
    keepState(matterOf(place), getStored(place), undefined, place.startsWith(READING_TIME))
    removeStored(place)
  }
}
