/*
 * Tests the storage functions against the environment's own `localStorage` and `sessionStorage`,
 * writing to `localStorage` directly where another window is meant.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getStored, removeStored, store, storedKeys } from './storage'

// Values kept in memory because the storage was full aren't cleared here, so a test that creates
// some must drop them itself.
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

// The text '{"id":1}' must not come back as an object: as JSON it gets quotes of its own.
test.each([[{ id: 1, list: [2] }], ['{"id":1}'], ['text'], [''], [0], [false], [null], [[1, 'a']]])(
  '%j comes back as the kind it was',
  (value) => {
    store('key', value)
    expect(getStored('key')).toStrictEqual(value)
  },
)

test('what is missing, removed or stored as nothing is undefined', () => {
  expect(getStored('key')).toBeUndefined()
  store('key', 1)
  removeStored('key')
  store('other', 1)
  store('other', undefined)
  expect([getStored('key'), getStored('other')]).toEqual([undefined, undefined])
})

test('a window goes on with its own level, until that is removed anywhere', () => {
  for (const key of ['booklist', 'wordrecall']) store(key, 'mine')
  for (const key of ['booklist', 'wordrecall']) localStorage.setItem(key, '"of another window"')
  // Only `wordrecall` also has a copy in `sessionStorage`, which hides the newer shared value.
  expect([getStored('booklist'), getStored('wordrecall')]).toEqual(['of another window', 'mine'])
  localStorage.removeItem('wordrecall')
  expect(getStored('wordrecall')).toBeUndefined()
  // The window's own copy, still "mine", is deleted only here. Otherwise it would hide "later"
  // below.
  removeStored('wordrecall')
  localStorage.setItem('wordrecall', '"later"')
  expect(getStored('wordrecall')).toBe('later')
})

test("the app does not see the phone's own keys", () => {
  store('booklist', {})
  store('phone:permission:microphone', 'granted')
  expect(storedKeys()).toEqual(['booklist'])
})

test('what a full storage has no room for is there until the app closes', () => {
  store('booklist', 'old')
  vi.spyOn(console, 'warn').mockReturnValue()
  // Reading and removing still work. As there is no cache to delete, `store` falls back to memory.
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  store('booklist', 'new')
  store('wordrecall', 'words')
  expect([getStored('booklist'), getStored('wordrecall')]).toEqual(['new', 'words'])
  // `booklist` is now both in memory and in `localStorage`, but is listed once.
  expect(storedKeys().sort()).toEqual(['booklist', 'wordrecall'])
  expect(localStorage.getItem('booklist')).toBe('"old"')

  removeStored('wordrecall')
  full.mockRestore()
  // A successful write must also drop "new" from memory, as that copy is read first.
  store('booklist', 'newer')
  expect(storedKeys()).toEqual(['booklist'])
  expect([getStored('booklist'), localStorage.getItem('booklist')]).toEqual(['newer', '"newer"'])
})
