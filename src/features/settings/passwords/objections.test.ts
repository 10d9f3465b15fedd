/*
 * Runs the same input through the checks for changing and for resetting a password, whose messages
 * differ.
 */
import { expect, test } from 'vitest'
import { objectionToChange, objectionToReset } from './objections'

// The length includes spaces, so " 1234 " passes with 6 characters, while six spaces already fail
// the earlier test for a blank password.
test.each([
  ['123456', undefined, undefined],
  ['x'.repeat(16), undefined, undefined],
  [' 1234 ', undefined, undefined],
  ['12345', '密码长度需为6-16位', '新密码长度需为6-16位'],
  ['x'.repeat(17), '密码长度需为6-16位', '新密码长度需为6-16位'],
  [' '.repeat(6), '请输入新密码', '请输入新密码并再次确认'],
])('the password "%s"', (password, onChange, onReset) => {
  const typed = { code: '1', password, repeated: password }
  expect([objectionToChange('13800000000', typed), objectionToReset(typed)]).toEqual([onChange, onReset])
})

test('the repeated password is compared with its spaces', () => {
  const typed = { code: '1', password: '123456', repeated: '123456 ' }
  expect([objectionToChange('13800000000', typed), objectionToReset(typed)]).toEqual(Array(2).fill('两次输入的新密码不一致'))
})
