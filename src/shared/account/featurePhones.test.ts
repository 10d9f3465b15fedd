/*
 * Checks that the demo data appears only if the stored parent's phone, reduced to its digits,
 * equals a setting that is not empty.
 */
import { expect, test } from 'vitest'
import { store } from '@/phone/storage'
import { isMyCourseMockPhone } from './featurePhones'

test.each([
  ['138 0000 0001', '13800000001', true],
  ['13800000002', '13800000001', false],
  ['', '', false],
])('a parent with the phone %o sees the demo data if the setting is %o: %s', (phone, setting, isShown) => {
  store('user', JSON.stringify({ userInfo: { id: 7, phone } }))
  expect(isMyCourseMockPhone(setting)).toBe(isShown)
})
