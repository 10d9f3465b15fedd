/*
 * Key-value storage that survives a restart. Every value is kept as JSON, so it comes back as the
 * kind it was: a record as a record, a text (also one that holds JSON) as that text.
 */

/** Keys of the drawn phone itself, which the app never sees. */
export const PHONE_PREFIX = 'phone:'

/**
 * The level that a child works on, and its place in the book. Each window of the browser goes on with its own,
 * also after a reload; a new one begins with the latest.
 */
const OF_WINDOW = new Set(['wordrecall', 'currentlevel'])

/** Lists that are fetched anew when they are missing: in a full storage they make room for what can't be had again. */
const REPLACEABLE = ['sysRegion', 'VIDEO_ALBUM_DETAIL', 'COURSE_GOODS_DETAIL', 'SHOP_GOODS_DETAIL']

/** What a full storage had no room for, as JSON: the app has it for as long as it is open. */
const unsaved = new Map<string, string>()

function textOf(key: string) {
  const latest = localStorage.getItem(key)
  // What was removed is gone for every window.
  const own = latest !== null && OF_WINDOW.has(key) ? sessionStorage.getItem(key) : null
  return unsaved.get(key) ?? own ?? latest
}

export function getStored(key: string): unknown {
  const text = textOf(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** The record or list under `key`, stored as it is or as JSON text; nothing for anything else, or when the storage fails. */
export function readStoredRecord<T extends object = Record<string, unknown>>(key: string) {
  try {
    const stored = getStored(key)
    const record: unknown = typeof stored === 'string' ? JSON.parse(stored) : stored
    return record && typeof record === 'object' ? (record as T) : undefined
  } catch {
    return undefined
  }
}

function write(key: string, text: string) {
  try {
    localStorage.setItem(key, text)
    if (OF_WINDOW.has(key)) sessionStorage.setItem(key, text)
    return true
  } catch {
    return false
  }
}

/** Gives whether there was anything to remove. */
const makeRoomFor = (key: string) => {
  const other = REPLACEABLE.find((one) => one !== key && localStorage.getItem(one) !== null)
  if (other) localStorage.removeItem(other)
  return !!other
}

/** Never fails: after a restart, a full storage gives back what it held before. `outlastsApp` tells. */
export function store(key: string, value: unknown) {
  if (value === undefined) return removeStored(key)
  const text = JSON.stringify(value)
  unsaved.delete(key)
  let isWritten = write(key, text)
  while (!isWritten && makeRoomFor(key)) isWritten = write(key, text)
  if (isWritten) return
  unsaved.set(key, text)
  console.warn(`"${key}" could not be stored`)
}

/** Whether it is there after a restart, too. */
export const outlastsApp = (key: string) => !unsaved.has(key)

export function removeStored(key: string) {
  unsaved.delete(key)
  localStorage.removeItem(key)
  if (OF_WINDOW.has(key)) sessionStorage.removeItem(key)
}

export function storedKeys() {
  return [...new Set([...Object.keys(localStorage), ...unsaved.keys()])].filter((key) => !key.startsWith(PHONE_PREFIX))
}

/** The app may run in several windows of one browser: tells what another one has stored under `key`. */
export function onStoredElsewhere(key: string, handler: () => void) {
  window.addEventListener('storage', (event) => {
    if (event.key !== key || event.newValue === null) return
    unsaved.delete(key)
    handler()
  })
}
