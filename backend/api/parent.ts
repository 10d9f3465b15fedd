/*
 * Signs parents in by password, text code or WeChat, and lets them read and change their account.
 * The guest requests find the parent by phone number, and the two ways without a password create
 * an account for a new number. The other requests receive the signed-in parent and change that
 * object in place. The profile sent to the app is put together on each request from the stored
 * fields, the wallet, the invitations and the learning totals.
 */
import type { LoginToken, ParentRole, ProfileChange, UserProfile } from '@/api/parent'
import { withTextCodes } from '@/api/regionCodes'
import { withNumericCodes } from '../content/regions'
import { EndpointGroup } from '../endpointGroup'
import { Refusal } from '../refusal'
import { changePhone, checkOwnId, parentByPhone, userIdOf } from '../rules/account'
import { nameOf } from '../rules/fields'
import { totalOf } from '../rules/ledger'
import { medalOf } from '../rules/medals'
import { checkDigest, checkTextCode } from '../rules/passwords'
import { regionTree } from '../rules/rankings/bindings'
import { finishReview } from '../rules/real-name/applications'
import { invitationProfileOf } from '../rules/team/invitations'
import { walletProfileOf } from '../rules/wallet/profile'
import { receivePicture } from '../media/uploads'
import { signIn } from '../sessions'
import { newParent, type Parent } from '../state'

export const parent = new EndpointGroup('/parent')

/* Signing in. */

parent.guest.post<{ phone: string; password: string }>('/login', ({ body }): LoginToken => {
  const existing = parentByPhone(body.phone)
  // An unknown number, an account without a password and a wrong password give the same message,
  // so the reply doesn't tell which it was. The check for a missing password comes first:
  // otherwise an account without one would match a request without one.
  if (!existing?.password || existing.password !== body.password?.toLowerCase()) throw new Refusal('手机号码或密码错误')
  return signIn(existing)
})

parent.guest.post<{ phone: string; code: string }>('/smsLogin', ({ body }): LoginToken => {
  const existing = parentByPhone(body.phone)
  // Has to come before `newParent`, so that a wrong code doesn't leave a new account behind.
  checkTextCode(body.code)
  return signIn(existing ?? newParent(body.phone))
})

parent.guest.post<{ phone: string; openCode: string }>('/wechat/login', ({ body }): LoginToken => {
  const existing = parentByPhone(body.phone)
  // The code must be "wx" followed by digits and nothing else, such as "wx123".
  if (!/^wx\d+$/.test(body.openCode)) throw new Refusal('微信授权失败')
  return signIn(existing ?? newParent(body.phone))
})

// The result of the lookup is dropped by `void`, so the reply doesn't reveal whether the number
// has an account.
parent.guest.post<{ phone: string }>('/sendSmsCode', ({ body }) => void parentByPhone(body.phone))

parent.guest.post<{ phone: string; code: string; password: string }>('/forgetPassword', ({ body }) => {
  const existing = parentByPhone(body.phone)
  // The code is checked before the account, so that only someone with a valid code learns that a
  // number isn't registered.
  checkTextCode(body.code)
  if (!existing) throw new Refusal('该手机号码尚未注册')
  existing.password = checkDigest(body.password)
})

/* Profile. */

const profileOf = (parent: Parent): UserProfile => ({
  ...parent.profile,
  id: parent.id,
  userId: userIdOf(parent),
  parentId: parent.id,
  phone: parent.phone,
  integral: parent.coins,
  isPassword: Number(!!parent.password),
  ...walletProfileOf(parent),
  ...invitationProfileOf(parent),
  userMedalVO: medalOf(parent),
  wordsLearned: totalOf(parent, 'newWords'),
  sentencesLearned: totalOf(parent, 'sentences'),
  readingLearned: totalOf(parent, 'readings'),
})

parent.get('/getUserInfo', ({ parent }) => {
  // Must run before the profile is built, so that the answer already shows the outcome of a review
  // that ends now.
  finishReview(parent)
  return withNumericCodes(profileOf(parent))
})

/**
 * Names pass through `nameOf` before they are stored, while the fields in the next list are stored
 * as they are sent. A new field that needs checking doesn't belong in the second list.
 */
const NAME_FIELDS = ['name', 'nickname'] as const
const TEXT_FIELDS = ['imagePath', 'province', 'city', 'area', 'provinceName', 'cityName', 'areaName'] as const

parent.post<ProfileChange>('/updateParentInfo', ({ parent, body }) => {
  checkOwnId(parent, body.id)
  // The result isn't used, so this has to act on the body itself, and before the region codes are
  // copied from it below.
  withTextCodes(body)
  // Done before any profile field is set: if the change of phone is refused with an exception, the
  // profile stays as it was.
  if (body.phone) changePhone(parent, body.phone, body)
  for (const field of NAME_FIELDS) if (typeof body[field] === 'string') parent.profile[field] = nameOf(body[field])
  // Only texts are copied. A field that is missing keeps its old value, but an empty text
  // overwrites it.
  for (const field of TEXT_FIELDS) if (typeof body[field] === 'string') parent.profile[field] = body[field]
})

// The assignment's value is dropped by `void`, so the 1 isn't sent as the answer. The same holds
// for the next request.
parent.post('/updateUserViewStatus', ({ parent }) => void (parent.profile.viewStatus = 1))
parent.post('/userUpdateStatus', ({ parent }) => void (parent.profile.updateStatus = 1))

/** The `type` of photos that are copied to the payment provider. The answer has both paths: "<path>|<path at the provider>". */
const DOCUMENT_PHOTO = '2'

parent.post<{ file: unknown; type?: string }>('/uploadImage', async ({ body }) => {
  const { path } = await receivePicture(body.file)
  // With type "2", the path "a.png" is answered as "a.png|provider/a.png"; with another type or
  // none, as "a.png" alone.
  return { path: body.type === DOCUMENT_PHOTO ? `${path}|provider/${path}` : path }
})

parent.get('/getSysRegion', regionTree)

const roles: ParentRole[] = [
  { id: 8, name: '推荐官', status: 0 },
  { id: 5, name: '家长', status: 0 },
]

parent.get('/getRoleList', ({ query }) => (query.type === '2' ? roles : []))

parent.post('/bindParentRole', ({ parent, query }) => {
  // "8,5" gives both roles in that order. An empty or missing list becomes the id 0, which no role
  // has, so it is refused below.
  const chosen = (query.roleIds ?? '').split(',').map((id) => roles.find((role) => role.id === Number(id)))
  // One unknown id refuses the whole choice, and the roles the parent had before are kept.
  if (!chosen.every((role) => role !== undefined)) throw new Refusal('角色信息异常')
  // Replaces the earlier roles instead of adding to them, and leaves out `status`.
  parent.profile.roleInfoVOList = chosen.map(({ id, name }) => ({ id, name }))
})
