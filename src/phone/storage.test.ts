import { beforeEach, expect, test } from 'vitest'
import { getStored, removeStored, store, storedKeys } from './storage'

beforeEach(() => localStorage.clear())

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

test("the app does not see the phone's own keys", () => {
  store('booklist', {})
  store('phone:permission:microphone', 'granted')
  expect(storedKeys()).toEqual(['booklist'])
})
