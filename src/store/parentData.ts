import { getStored, readStoredRecord, removeStored, store, storedKeys } from '@/phone/storage'

/*
 * What the phone stores for the signed-in parent and their children: the textbook, half-filled forms, the last result. It is
 * removed when the parent signs out. Settings of the phone, such as the accent, are stored by `store` and stay.
 */

/**
 * Marks a key as the parent's: "PARENT booklist" stands beside "booklist". The marks are stored, too, as the modules that have
 * written the data may not be loaded at the sign-out.
 */
const MARK = 'PARENT '
const parentKeys = () =>
  storedKeys()
    .filter((key) => key.startsWith(MARK))
    .map((key) => key.slice(MARK.length))

/** Stores a value that belongs to the signed-in parent, until they sign out. */
export function storeForParent(key: string, value: unknown) {
  if (value !== undefined) store(MARK + key, true)
  store(key, value)
}

export function removeParentData() {
  for (const key of parentKeys()) {
    removeStored(key)
    removeStored(MARK + key)
  }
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
