/*
 * Each check tests its input in a fixed order and reports only the first problem, so a blank
 * password is reported as missing before its length is considered.
 */
import { isValidPhone } from '@/shared/forms/phone'

/* Checks for a new login password. They return the message to show, or undefined if the input is valid. */

interface NewPassword {
  code: string
  password: string
  repeated: string
}

/**
 * Spaces count, and both 6 and 16 are allowed.
 */
const hasValidLength = (password: string) => password.length >= 6 && password.length <= 16

export function objectionToChange(boundPhone: string, { code, password, repeated }: NewPassword) {
  if (!boundPhone) return '手机号异常，请重新登录'
  if (!code) return '请输入短信验证码'
  if (!password.trim()) return '请输入新密码'
  if (!hasValidLength(password)) return '密码长度需为6-16位'
  if (repeated !== password) return '两次输入的新密码不一致'
}

export function objectionToPhone(phone: string) {
  if (!phone.trim()) return '请输入手机号'
  if (!isValidPhone(phone)) return '手机号格式不正确'
}

/**
 * Unlike `objectionToChange`, this needs no bound phone, rejects a code of only spaces, and
 * reports a blank repetition before comparing.
 */
export function objectionToReset({ code, password, repeated }: NewPassword) {
  if (!code.trim()) return '请输入验证码'
  if (!password.trim() || !repeated.trim()) return '请输入新密码并再次确认'
  if (!hasValidLength(password)) return '新密码长度需为6-16位'
  if (repeated !== password) return '两次输入的新密码不一致'
}
