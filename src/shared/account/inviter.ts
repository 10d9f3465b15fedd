import { addTemporaryUserRelation } from '@/api/parent'
import { isRefusal } from '@/http/messages'
import { toast } from '@/phone/screen'
import { getStored, removeStored } from '@/phone/storage'
import type { UserProfile } from '@/store/account'
import { storeForParent } from '@/store/parentData'

/*
 * Who invited whom. A parent who came through another's link keeps that one's id on the phone until
 * they have signed in; then the server is told, once a pair.
 */

const INVITER_KEY = 'TEMP_INVITER_ID'
const BOUND_PAIRS_KEY = 'INVITER_BIND_ATTEMPTED_KEYS'

export const ELEGANCE_LANDING_PATH = '/pages/elegance/elegance'

/** An id as links and records carry it; 0 when it is none. */
function idOf(value: unknown) {
  const id = Number(value ?? 0)
  return Number.isFinite(id) && id > 0 ? id : 0
}

/** A QR code's text: a name, "=" and the id, or the id alone. */
const parseInviterIdFromScene = (scene: string) => idOf(scene.split('=')[1]) || idOf(scene)

function persistInviterId(inviterId: unknown) {
  if (idOf(inviterId)) storeForParent(INVITER_KEY, idOf(inviterId))
}

/** Keeps the inviter that a page's parameters name. Gives 0 when they name none. */
export function captureInviterFromPageOptions({ inviterId, scene }: { inviterId?: string; scene?: string }) {
  const id = idOf(inviterId) || parseInviterIdFromScene(scene ?? '')
  persistInviterId(id)
  return id
}

export const getInviterIdFromStorage = () => idOf(getStored(INVITER_KEY))
const clearInviterIdStorage = () => removeStored(INVITER_KEY)

/** The login page, from which an invited guest comes back to where the link led. */
export function buildInviterLoginRedirect(landingPath = ELEGANCE_LANDING_PATH, inviterId = 0) {
  const path = landingPath.startsWith('/') ? landingPath : `/${landingPath}`
  const inviter = inviterId > 0 ? `${path.includes('?') ? '&' : '?'}inviterId=${inviterId}` : ''
  return `/pages/login/index?redirect=${encodeURIComponent(path + inviter)}`
}

type Person = Partial<UserProfile>

export const getLoggedInUserId = ({ id, userId }: Person) => idOf(id ?? userId)

export function isUserLoggedInForInviter({ id, userId, phone, mobile }: Person) {
  return [id, userId].some((known) => (known ?? -1) !== -1) || !!(phone || mobile)?.trim()
}

const getInviterBindAttemptKey = (inviterId: number, descendantId: number) => `${inviterId}_${descendantId}`
const getInviterBindAttemptedKeys = () => [getStored(BOUND_PAIRS_KEY) ?? []].flat().map(String)

const hasInviterBindAttempted = (inviterId: number, descendantId: number) =>
  getInviterBindAttemptedKeys().includes(getInviterBindAttemptKey(inviterId, descendantId))

function markInviterBindAttempted(inviterId: number, descendantId: number) {
  storeForParent(BOUND_PAIRS_KEY, [...new Set([...getInviterBindAttemptedKeys(), getInviterBindAttemptKey(inviterId, descendantId)])])
}

let bindingInviter = false

/** Tells the server who invited the signed-in parent. Gives whether it did; never rejects. */
export async function tryBindTemporaryInviterRelation(descendantId: number) {
  const inviterId = getInviterIdFromStorage()
  if (bindingInviter || !inviterId || !descendantId || inviterId === descendantId) return false
  if (hasInviterBindAttempted(inviterId, descendantId)) {
    clearInviterIdStorage()
    return false
  }
  bindingInviter = true
  toast('绑定推荐关系中...')
  try {
    await addTemporaryUserRelation({ ancestorId: inviterId, descendantId })
    markInviterBindAttempted(inviterId, descendantId)
    clearInviterIdStorage()
    return true
  } catch (error) {
    console.error('绑定临时用户关系失败', error)
    // Without an answer, the next page that binds asks again.
    if (isRefusal(error)) clearInviterIdStorage()
    return false
  } finally {
    bindingInviter = false
  }
}

/** An invitation holds until its `endTime`, a local time; without a readable one it holds for ever. */
export function isInviteEndTimeExpired(endTime: unknown) {
  const text = String(endTime ?? '').trim()
  return new Date(text.includes('T') ? text : text.replace(' ', 'T')).getTime() < Date.now()
}
