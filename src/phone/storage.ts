/* Key-value storage that survives a restart. Values are stored as JSON, so that each one comes back with its type. */

/** Keys with this prefix belong to the phone, such as its permissions. `storedKeys` leaves them out. */
export const PHONE_PREFIX = 'phone:'

/**
 * The level that a child works on, and its position in the book. Each window of the browser keeps its own, also after a reload. A new
 * window starts with what was stored last.
 */
const KEYS_PER_WINDOW = new Set(['wordrecall', 'currentlevel'])

/** Caches that are deleted when the storage is full: the app can fetch them again. */
const CACHE_KEYS = ['sysRegion', 'VIDEO_ALBUM_DETAIL', 'COURSE_GOODS_DETAIL', 'SHOP_GOODS_DETAIL']

/** Values, as JSON, for which the storage had no room. They are lost when the app closes. */
const unsaved = new Map<string, string>()

function textOf(key: string) {
  const latest = localStorage.getItem(key)
  // If another window has removed the key, this window's value is gone, too.
  const own = latest !== null && KEYS_PER_WINDOW.has(key) ? sessionStorage.getItem(key) : null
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

/** Returns the object or array under `key`, also if it was stored as JSON text. Returns undefined for any other value. */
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
    if (KEYS_PER_WINDOW.has(key)) sessionStorage.setItem(key, text)
    return true
  } catch {
    return false
  }
}

/** Deletes one cache. Returns false if there was none. */
const makeRoomFor = (key: string) => {
  const other = CACHE_KEYS.find((one) => one !== key && localStorage.getItem(one) !== null)
  if (other) localStorage.removeItem(other)
  return !!other
}

/** Stores a value. If the storage is full, the value is kept only until the app closes. `outlastsApp` tells whether that happened. */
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

/** Whether the value will still be there after a restart. */
export const outlastsApp = (key: string) => !unsaved.has(key)

export function removeStored(key: string) {
  unsaved.delete(key)
  localStorage.removeItem(key)
  if (KEYS_PER_WINDOW.has(key)) sessionStorage.removeItem(key)
}

export function storedKeys() {
  return [...new Set([...Object.keys(localStorage), ...unsaved.keys()])].filter((key) => !key.startsWith(PHONE_PREFIX))
}

/** Calls `handler` when another window of the browser has stored a value under `key`. */
export function onStoredElsewhere(key: string, handler: () => void) {
  window.addEventListener('storage', (event) => {
    if (event.key !== key || event.newValue === null) return
    unsaved.delete(key)
    handler()
  })
}
