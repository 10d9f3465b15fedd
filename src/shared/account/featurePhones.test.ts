import { expect, test } from 'vitest'
import { store } from '@/phone/storage'
import { isMyCourseMockPhone } from './featurePhones'

test.each([
  ['138 0000 0001', '13800000001', true],
  ['13800000002', '13800000001', false],
  ['', '', false],
])('the parent with the phone %o, where %o is set, sees the demo: %s', (phone, setting, sees) => {
  store('user', JSON.stringify({ userInfo: { id: 7, phone } }))
  expect(isMyCourseMockPhone(setting)).toBe(sees)
})
