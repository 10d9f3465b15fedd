import { Refusal } from '../../refusal'
import { addSharedFields, nextId, parentWithId, state, type Parent } from '../../state'
import { timeAfter } from '../clock'
import { timeOn } from '../ledger'

/*
 * Who invited whom. An invitation holds for a quarter of an hour, and for good once the friend has paid
 * for a course. One that has lapsed stays in the inviter's records, but counts nowhere.
 */

export interface Invitation {
  id: number
  inviterId: number
  friendId: number
  time: string
  /** What the inviter got when the friend paid; 0 until then. */
  rewardCents: number
}

interface Invitations {
  /** In the order in which they were made. */
  invitations: Invitation[]
}

declare module '../../state' {
  interface State extends Invitations {}
}

addSharedFields<Invitations>(() => ({ invitations: [] }))

const MINUTES_TO_PAY = 15

export const friendOf = ({ friendId }: Invitation) => parentWithId(friendId)!

export const isRewarded = ({ rewardCents }: Invitation) => rewardCents > 0

/** None once it holds for good. */
export const endTimeOf = (invitation: Invitation) =>
  isRewarded(invitation) ? undefined : timeAfter(invitation.time, MINUTES_TO_PAY, 'minute')

export const holds = (invitation: Invitation) => isRewarded(invitation) || endTimeOf(invitation)! >= timeOn()

/** The invitation by which a parent has an inviter now. */
export const invitationTo = (id: number) => state.invitations.find((invitation) => invitation.friendId === id && holds(invitation))

/** All that these parents have made, lapsed ones too; newest first. */
export const invitationsBy = (...inviterIds: number[]) =>
  state.invitations
    .filter(({ inviterId }) => inviterIds.includes(inviterId))
    .sort((one, other) => other.time.localeCompare(one.time) || other.id - one.id)

/** Whether the parent with `id` is `ancestor`, or came through them by any number of steps. */
export function descendsFrom(id: number | undefined, ancestor: Parent): boolean {
  return id !== undefined && (id === ancestor.id || descendsFrom(invitationTo(id)?.inviterId, ancestor))
}

/** An earlier `day` is for a made-up past. */
export function addInvitation(inviter: Parent, friend: Parent, day?: string) {
  const invitation: Invitation = { id: nextId(), inviterId: inviter.id, friendId: friend.id, time: timeOn(day), rewardCents: 0 }
  state.invitations.push(invitation)
  return invitation
}

/** `friend` has come by another parent's link. Coming by the same link again changes nothing. */
export function acceptInvitation(friend: Parent, { ancestorId, descendantId }: { ancestorId?: unknown; descendantId?: unknown }) {
  if (Number(descendantId) !== friend.id) throw new Refusal('只能为自己绑定推荐人')
  const inviter = parentWithId(ancestorId)
  if (!inviter) throw new Refusal('推荐人不存在')
  if (descendsFrom(inviter.id, friend)) throw new Refusal('不能绑定自己或自己的团队成员')
  const standing = invitationTo(friend.id)
  if (!standing) addInvitation(inviter, friend)
  else if (standing.inviterId !== inviter.id) throw new Refusal('您已有推荐人')
}

/** Six signs, others for each id: the factor shares no divisor with their number. */
const inviteCodeOf = (id: number) => ((id * 1_000_003) % 36 ** 6).toString(36).toUpperCase().padStart(6, '0')

/** What the user record tells of invitations. */
export function invitationProfileOf({ id }: Parent) {
  const invitation = invitationTo(id)
  const inviter = parentWithId(invitation?.inviterId)
  return {
    inviteCode: inviteCodeOf(id),
    ...(invitation && inviter && { invitePhone: inviter.phone, inviteName: inviter.profile.name, endTime: endTimeOf(invitation) }),
  }
}
