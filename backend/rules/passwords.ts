import { createHash } from 'node:crypto'
import { Refusal } from '../refusal'

/* Codes of text messages, and digests of passwords. */

/** The local back-end sends no text messages: the code is the same for every phone. */
const SMS_CODE = '1234'

export function checkTextCode(code: unknown, message = '验证码错误') {
  if (code !== SMS_CODE) throw new Refusal(message)
}

/** Returns the digest that the app sends in place of a password. */
export const digestOf = (password: string) => createHash('md5').update(password).digest('hex')

/** Returns the digest of a new password in lower case, as it is stored. Refuses any other text. */
export function checkDigest(digest: unknown) {
  if (typeof digest !== 'string' || !/^[\da-f]{32}$/i.test(digest)) throw new Refusal('密码格式不正确')
  return digest.toLowerCase()
}
