import { Refusal } from '../../refusal'
import { addSharedFields, nextId, parentWithId, state, type Parent } from '../../state'
import { timeAfter } from '../clock'
import { timeOn } from '../ledger'

/*
 * Who invited whom. An invitation is active for 15 minutes, and permanently if the friend pays for a course within that time. An
 * expired one stays in the inviter's records, but counts nowhere.
 */

export interface Invitation {
  id: number
  inviterId: number
  friendId: number
  time: string
  /** The inviter's reward; 0 until the friend has paid for a course. */
  rewardCents: number
}

interface Invitations {
  /** Oldest first. */
  invitations: Invitation[]
}

declare module '../../state' {
  interface State extends Invitations {}
}

addSharedFields<Invitations>(() => ({ invitations: [] }))

const MINUTES_TO_PAY = 15

export const friendOf = ({ friendId }: Invitation) => parentWithId(friendId)!

export const isRewarded = ({ rewardCents }: Invitation) => rewardCents > 0

/** When the invitation expires; undefined for a permanent one. */
export const endTimeOf = (invitation: Invitation) =>
  isRewarded(invitation) ? undefined : timeAfter(invitation.time, MINUTES_TO_PAY, 'minute')

export const isActive = (invitation: Invitation) => isRewarded(invitation) || endTimeOf(invitation)! >= timeOn()

/** Returns the active invitation of the invited parent with this `id`. A parent has at most one. */
export const activeInvitationTo = (id: number) => state.invitations.find((invitation) => invitation.friendId === id && isActive(invitation))

/** Returns all invitations by these parents, including expired ones, newest first. */
export const invitationsBy = (...inviterIds: number[]) =>
  state.invitations
    .filter(({ inviterId }) => inviterIds.includes(inviterId))
    .sort((one, other) => other.time.localeCompare(one.time) || other.id - one.id)

/** Whether the parent with this `id` is `ancestor`, or was invited by them directly or through others. */
export function descendsFrom(id: number | undefined, ancestor: Parent): boolean {
  return id !== undefined && (id === ancestor.id || descendsFrom(activeInvitationTo(id)?.inviterId, ancestor))
}

/** Demo data passes an earlier `day`. */
export function addInvitation(inviter: Parent, friend: Parent, day?: string) {
  const invitation: Invitation = { id: nextId(), inviterId: inviter.id, friendId: friend.id, time: timeOn(day), rewardCents: 0 }
  state.invitations.push(invitation)
  return invitation
}

/** Called when `friend` has opened the invitation link of the parent `ancestorId`. Opening the link again changes nothing. */
export function acceptInvitation(friend: Parent, { ancestorId, descendantId }: { ancestorId?: unknown; descendantId?: unknown }) {
  if (Number(descendantId) !== friend.id) throw new Refusal('只能为自己绑定推荐人')
  const inviter = parentWithId(ancestorId)
  if (!inviter) throw new Refusal('推荐人不存在')
  if (descendsFrom(inviter.id, friend)) throw new Refusal('不能绑定自己或自己的团队成员')
  const current = activeInvitationTo(friend.id)
  if (!current) addInvitation(inviter, friend)
  else if (current.inviterId !== inviter.id) throw new Refusal('您已有推荐人')
}

/** Returns six characters that differ for each id, because the factor and 36 ** 6 have no common divisor. */
const inviteCodeOf = (id: number) => ((id * 1_000_003) % 36 ** 6).toString(36).toUpperCase().padStart(6, '0')

/** The fields of the user's profile that belong to invitations. */
export function invitationProfileOf({ id }: Parent) {
  const invitation = activeInvitationTo(id)
  const inviter = parentWithId(invitation?.inviterId)
  return {
    inviteCode: inviteCodeOf(id),
    ...(invitation && inviter && { invitePhone: inviter.phone, inviteName: inviter.profile.name, endTime: endTimeOf(invitation) }),
  }
}
