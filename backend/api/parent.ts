import type { LoginToken, UserProfile } from '@/store/account'
import { Group, Refusal } from '../group'
import { signIn } from '../sessions'
import { newParent, state, type Parent } from '../state'

/** There is no text message here: every number's code is this one. */
const SMS_CODE = '1234'
const PHONE = /^1[3-9]\d{9}$/

export const parent = new Group('/parent')

function parentByPhone(phone: string) {
  if (!PHONE.test(phone)) throw new Refusal('请输入正确的手机号码')
  return state.parents.find((known) => known.phone === phone)
}

const profileOf = ({ id, phone, coins, profile }: Parent): UserProfile => ({
  ...profile,
  id,
  userId: id,
  phone,
  integral: coins,
  userMedalVO: null,
})

parent.guest.post<{ phone: string; password: string }>('/login', ({ body }): LoginToken => {
  const known = parentByPhone(body.phone)
  if (!known?.password || known.password !== body.password) throw new Refusal('手机号码或密码错误')
  return signIn(known)
})

parent.guest.post<{ phone: string; code: string }>('/smsLogin', ({ body }): LoginToken => {
  const known = parentByPhone(body.phone)
  if (body.code !== SMS_CODE) throw new Refusal('验证码错误')
  return signIn(known ?? newParent(body.phone))
})

parent.guest.post<{ phone: string }>('/sendSmsCode', ({ body }) => void parentByPhone(body.phone))

parent.get('/getUserInfo', ({ parent }) => profileOf(parent))
