import { isValidPhone } from '@/shared/forms/phone'

/* Checks for the steps of the phone change. They return the message to show, or undefined if the input is valid. */

export const NO_BOUND_PHONE = '当前账号未绑定手机号'

export function objectionToOldPhone(boundPhone: string, typed: string) {
  if (!boundPhone) return NO_BOUND_PHONE
  if (!isValidPhone(typed)) return '请输入正确的原手机号'
  if (typed.trim() !== boundPhone) return '原手机号输入不正确'
}

export const objectionToOldCode = (boundPhone: string, typed: string) =>
  boundPhone && !isValidPhone(boundPhone) ? '账号原手机号异常' : objectionToOldPhone(boundPhone, typed)

export const objectionToNewPhone = (typed: string) => (isValidPhone(typed) ? undefined : '请输入正确的新手机号')

export const objectionToNewCode = (boundPhone: string, typed: string) =>
  objectionToNewPhone(typed) ?? (typed.trim() === boundPhone ? '新手机号不能与原手机号一致' : undefined)

export const objectionToCode = (code: string) => (code.trim() ? undefined : '请输入验证码')
