/*
 * Builds what a parent sees of invited friends: records, members, statistics, class hours and a
 * ranking. Members come from `directOf`, which takes the parent's active invitations, and from
 * `indirectOf`, which goes one step further through those friends and no deeper. Since an unpaid
 * invitation is active only for a limited time, such a friend drops out of these results without
 * any change to the stored data.
 */
import type { ClassHourSummary, InvitationRecord, ReferralStatistics, ReferredMember } from '@/api/group'
import type { InvitationRank } from '@/api/parent'
import { Refusal } from '../../refusal'
import { parentWithId, state, type Parent } from '../../state'
import { today } from '../ledger'
import { classHoursOf, hourTotalsOf } from '../lessons/hours'
import { yuanOf } from '../wallet/money'
import { addClassmateInvitations } from './demo'
import { endTimeOf, friendOf, invitationsBy, isActive, isRewarded, type Invitation } from './invitations'

/* What parents see of the friends whom they have invited ("direct"), and of those whom these friends have invited ("indirect"). */

const ROLE_NAMES = { 1: '游客', 2: '会员', 3: '联合创始人', 4: '一星股东', 5: '二星股东', 6: '三星股东' }
const MEMBER = 2
const MAX_RANKING_LENGTH = 100

const personOf = ({ id, phone, profile: { name, imagePath } }: Parent) => ({ id, name, phone, imagePath })
/**
 * A profile without a role counts as role 1.
 */
const roleOf = (invitation: Invitation) => friendOf(invitation).profile.roleId ?? 1

const directOf = ({ id }: Parent) => invitationsBy(id).filter(isActive)
/**
 * Without direct friends, `invitationsBy` gets no ids and matches nothing, so the list is empty.
 */
const indirectOf = (parent: Parent) => invitationsBy(...directOf(parent).map(({ friendId }) => friendId)).filter(isActive)

/** Whether `parent` has invited the parent with this `id`, directly or indirectly, and so may see their study and class hours. */
export const isTeamMember = (parent: Parent, id: unknown) =>
  [...directOf(parent), ...indirectOf(parent)].some(({ friendId }) => friendId === Number(id))

export function invitationRecordsOf(parent: Parent, which: 'received' | 'pending'): InvitationRecord[] {
  // There is no `isActive` filter here, so 'pending' includes expired invitations. The `id` set
  // after the spread replaces the friend's id with that of the invitation.
  return invitationsBy(parent.id)
    .filter((invitation) => isRewarded(invitation) === (which === 'received'))
    .map((invitation) => ({
      ...personOf(friendOf(invitation)),
      id: invitation.id,
      nickName: friendOf(invitation).profile.nickname,
      createTime: invitation.time,
      changePoint: yuanOf(invitation.rewardCents),
      endTime: endTimeOf(invitation),
    }))
}

/** Returns the direct or the indirect members. `changePoint` is the parent's reward in yuan: there is one only for direct members. */
export function referredMembersOf(parent: Parent, which: 'direct' | 'indirect'): ReferredMember[] {
  return (which === 'direct' ? directOf(parent) : indirectOf(parent)).map((invitation) => ({
    ...personOf(friendOf(invitation)),
    roleName: ROLE_NAMES[roleOf(invitation)],
    createTime: invitation.time,
    changePoint: which === 'direct' ? yuanOf(invitation.rewardCents) : 0,
  }))
}

/**
 * Role 1 appears only in the two totals. Direct friends with roles 1, 2 and 4 give
 * `directRecommendation` 3, but one member and one co-founder.
 */
export function statisticsOf(parent: Parent): ReferralStatistics {
  const direct = directOf(parent).map(roleOf)
  const indirect = indirectOf(parent).map(roleOf)
  const members = (roles: number[]) => roles.filter((role) => role === MEMBER).length
  const coFounders = (roles: number[]) => roles.filter((role) => role > MEMBER).length
  return {
    coFounder: coFounders([...direct, ...indirect]),
    vip: members([...direct, ...indirect]),
    directRecommendation: direct.length,
    indirectRecommendation: indirect.length,
    directRecommendationCoFounder: coFounders(direct),
    directRecommendationVip: members(direct),
  }
}

export function memberHoursOf(parent: Parent, memberId: unknown): ClassHourSummary {
  if (!isTeamMember(parent, memberId)) throw new Refusal('该用户不是您的团队成员')
  const member = parentWithId(memberId)!
  const { used, remaining } = hourTotalsOf(member)
  return { num: used + remaining, useNum: used, studentList: classHoursOf(member).map(({ studentId }) => ({ studentId })) }
}

/** Returns the parents who have invited the most friends, and after them the viewer's own row. */
export function invitationRanking(viewer: Parent, period: 'month' | 'ever'): InvitationRank[] {
  // Has to run before the counting, because it may add invitations to the shared state.
  addClassmateInvitations()
  // Times are compared as text. A longer string sorts after its own prefix, so '2026-03' lets in
  // everything from the first day of March.
  const since = period === 'month' ? today().slice(0, 'YYYY-MM'.length) : ''
  const counts = new Map<number, number>()
  for (const { inviterId } of state.invitations.filter((invitation) => invitation.time >= since && isActive(invitation)))
    counts.set(inviterId, (counts.get(inviterId) ?? 0) + 1)
  // Parents without invitations stay in with 0 and no place, so that the viewer's row can be
  // found. Equal counts keep the order of `state.parents` and still get different places.
  const ranking = state.parents
    .map(({ id, profile: { name, imagePath } }) => ({ id, name, imagePath, num: counts.get(id) ?? 0 }))
    .sort((one, other) => other.num - one.num)
    .map((row, index) => ({ ...row, panKing: row.num ? index + 1 : null }))
  // The viewer's row comes from the uncut ranking, so it shows the real place even beyond the
  // first 100. A viewer within those appears twice.
  return [...ranking.filter(({ num }) => num).slice(0, MAX_RANKING_LENGTH), ranking.find(({ id }) => id === viewer.id)!]
}
