import dayjs from 'dayjs'
import type { ProfileChange } from '@/api/parent'
import { Refusal } from '../refusal'
import { state, type Parent } from '../state'
import { timeOn } from './ledger'
import { checkTextCode } from './passwords'

/* Finding an account, and changing the phone number that it is bound to. */

const PHONE = /^1[3-9]\d{9}$/
const MIN_DAYS_BETWEEN_CHANGES = 30

const FIRST_USER_ID = 700_000

/** Returns the profile's `userId`, which differs from the parent's id. Requests for study figures may contain either. */
export const userIdOf = ({ id }: Parent) => FIRST_USER_ID + id

export function parentByPhone(phone: unknown) {
  if (typeof phone !== 'string' || !PHONE.test(phone)) throw new Refusal('请输入正确的手机号码')
  return state.parents.find((known) => known.phone === phone)
}

/** Refuses a request that names another account than the one signed in. */
export function checkOwnId(parent: Parent, id: unknown) {
  if (Number(id ?? parent.id) !== parent.id) throw new Refusal('不能修改其他账号的信息')
}

export function checkNewPhone(parent: Parent, phone: unknown) {
  const owner = parentByPhone(phone)
  if (owner) throw new Refusal(owner === parent ? '新手机号不能与原手机号一致' : '该手机号码已被注册')
}

/** `smsCode` was sent to the old phone. A parent who no longer has that phone leaves it out: being signed in is enough. */
export function changePhone(parent: Parent, phone: string, { smsCode, newSmsCode }: ProfileChange) {
  const { updatePhoneDate } = parent.profile
  if (updatePhoneDate && dayjs().diff(updatePhoneDate, 'day') < MIN_DAYS_BETWEEN_CHANGES)
    throw new Refusal('每个账号30天内只能更换一次手机号')
  checkNewPhone(parent, phone)
  if (smsCode !== undefined) checkTextCode(smsCode, '原手机号验证码错误')
  checkTextCode(newSmsCode)
  parent.phone = phone
  parent.profile.updatePhoneDate = timeOn()
}
