import { getStored, readStoredRecord, removeStored, store } from '@/phone/storage'

/*
 * What the phone stores for the signed-in parent and their children: the textbook, half-filled forms, the last result. It is
 * removed when the parent signs out. Settings of the phone, such as the accent, are stored by `store` and stay.
 */

/** The list of the stored keys is itself stored: at the sign-out, the modules that have written them may not be loaded. */
const KEYS = 'PARENT_DATA_KEYS'
const parentKeys = () => readStoredRecord<string[]>(KEYS) ?? []

/** Stores a value that belongs to the signed-in parent, until they sign out. */
export function storeForParent(key: string, value: unknown) {
  if (value !== undefined && !parentKeys().includes(key)) store(KEYS, [...parentKeys(), key])
  store(key, value)
}

export function removeParentData() {
  for (const key of [...parentKeys(), KEYS]) removeStored(key)
}

/** Under this key, the data of a parent whose login has expired is set aside until they sign in again. See `http/login.ts`. */
const SET_ASIDE_KEY = 'LEFT_BY_EXPIRED_LOGIN'

function readSetAside(parentId: number) {
  const setAside = readStoredRecord<{ parent: number; values: Record<string, unknown> }>(SET_ASIDE_KEY)
  return setAside?.parent === parentId ? setAside.values : {}
}

export function setParentDataAside(parentId?: number) {
  if (!parentId) return
  // Another window may have done so just before, and have removed the data.
  const values = readSetAside(parentId)
  for (const key of parentKeys()) values[key] = getStored(key) ?? values[key]
  store(SET_ASIDE_KEY, { parent: parentId, values })
}

/** Restores the data of a parent who has signed in again. Deletes that of anybody else. */
export function restoreParentData(parentId?: number) {
  if (!parentId) return
  const values = readSetAside(parentId)
  removeStored(SET_ASIDE_KEY)
  for (const [key, value] of Object.entries(values)) if (getStored(key) === undefined) storeForParent(key, value)
}
