import { isValidPhone } from '@/shared/forms/phone'

/* What stands against a step of the phone change, as the text to show; nothing when all is well. */

export const NO_BOUND_PHONE = '当前账号未绑定手机号'

export function objectionToOldPhone(bound: string, typed: string) {
  if (!bound) return NO_BOUND_PHONE
  if (!isValidPhone(typed)) return '请输入正确的原手机号'
  if (typed.trim() !== bound) return '原手机号输入不正确'
}

export const objectionToOldCode = (bound: string, typed: string) =>
  bound && !isValidPhone(bound) ? '账号原手机号异常' : objectionToOldPhone(bound, typed)

export const objectionToNewPhone = (typed: string) => (isValidPhone(typed) ? undefined : '请输入正确的新手机号')

export const objectionToNewCode = (bound: string, typed: string) =>
  objectionToNewPhone(typed) ?? (typed.trim() === bound ? '新手机号不能与原手机号一致' : undefined)

export const objectionToCode = (code: string) => (code.trim() ? undefined : '请输入验证码')
