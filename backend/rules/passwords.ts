import { createHash } from 'node:crypto'
import { Refusal } from '../refusal'

/* How a parent proves that an account is theirs. */

/** There is no text message here: every number's code is this one. */
const SMS_CODE = '1234'

export function checkTextCode(code: unknown, wrong = '验证码错误') {
  if (code !== SMS_CODE) throw new Refusal(wrong)
}

/** A password as the app sends it. */
export const digestOf = (password: string) => createHash('md5').update(password).digest('hex')

/** A new password's digest, in the form in which it is kept. */
export function checkDigest(digest: unknown) {
  if (typeof digest !== 'string' || !/^[\da-f]{32}$/i.test(digest)) throw new Refusal('密码格式不正确')
  return digest.toLowerCase()
}
