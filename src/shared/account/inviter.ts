import { addTemporaryUserRelation } from '@/api/parent'
import { toast } from '@/phone/screen'
import { getStored, removeStored } from '@/phone/storage'
import type { UserProfile } from '@/store/account'
import { storeForParent } from '@/store/parentData'

/*
 * A parent can invite others with a link or a QR code. The phone of an invited parent stores the inviter's id until the invited parent
 * has signed in. Then it is sent to the server, once for each pair of parents.
 */

const INVITER_KEY = 'TEMP_INVITER_ID'
const BOUND_PAIRS_KEY = 'INVITER_BIND_ATTEMPTED_KEYS'

export const ELEGANCE_LANDING_PATH = '/pages/elegance/elegance'

/** Returns an id as a number, or 0 if it is missing or invalid. */
function idOf(value: unknown) {
  const id = Number(value ?? 0)
  return Number.isFinite(id) && id > 0 ? id : 0
}

/** Reads the inviter's id from the text of a QR code, such as "id=9" or "9". */
const parseInviterIdFromScene = (scene: string) => idOf(scene.split('=')[1]) || idOf(scene)

function persistInviterId(inviterId: unknown) {
  if (idOf(inviterId)) storeForParent(INVITER_KEY, idOf(inviterId))
}

/** Stores the inviter's id if the parameters of a page contain it. Returns the id, or 0. */
export function captureInviterFromPageOptions({ inviterId, scene }: { inviterId?: string; scene?: string }) {
  const id = idOf(inviterId) || parseInviterIdFromScene(scene ?? '')
  persistInviterId(id)
  return id
}

export const getInviterIdFromStorage = () => idOf(getStored(INVITER_KEY))
const clearInviterIdStorage = () => removeStored(INVITER_KEY)

/** Returns the address of the login page. After the login, `landingPath` opens, with the inviter's id. */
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

/** Tells the server who has invited the signed-in parent, `descendantId`. Returns whether that succeeded. Never rejects. */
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
    return true
  } catch (error) {
    console.error('绑定临时用户关系失败', error)
    return false
  } finally {
    // Also after a failure: otherwise, the request would be sent again at each visit.
    clearInviterIdStorage()
    bindingInviter = false
  }
}

/** Whether an invitation has expired. `endTime` is a local time. Without a valid one, the invitation never expires. */
export function isInviteEndTimeExpired(endTime: unknown) {
  const text = String(endTime ?? '').trim()
  return new Date(text.includes('T') ? text : text.replace(' ', 'T')).getTime() < Date.now()
}
