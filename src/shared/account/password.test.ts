/*
 * Pins the hexadecimal hash for ASCII text, for Chinese text and for a call without an argument.
 */
import { expect, test } from 'vitest'
import { encryptPassword } from './password'

test('a password is sent as its MD5 hash', () => {
  expect(encryptPassword('123456')).toBe('e10adc3949ba59abbe56e057f20f883e')
  expect(encryptPassword('密码')).toBe('a8105204604a0b11e916f3879aae3b0b')
  expect(encryptPassword()).toBe('d41d8cd98f00b204e9800998ecf8427e')
})
