import type { PastTeam, TeamMember, TeamMessage } from '@/api/group'
import { addParentFields, nextId, parentWithId, state, type Parent } from '../../state'
import { timeOn } from '../ledger'
import { changeBalance, MoneyReason, yuanOf } from '../wallet/money'
import { addInvitation, descendsFrom, friendOf, holds, invitationsBy, invitationTo, isRewarded } from './invitations'
import type { Invitation } from './invitations'

/* Rewards and group-buy teams. Every parent leads a team; it is formed when six invited friends have paid, and a new one begins. */

interface FormedTeam {
  id: number
  time: string
  invitationIds: number[]
  isAnnounced: boolean
}

interface Teams {
  /** Oldest first. */
  formedTeams: FormedTeam[]
}

declare module '../../state' {
  interface Parent extends Teams {}
}

addParentFields<Teams>(() => ({ formedTeams: [] }))

const FRIENDS_OF_A_TEAM = 6
const INVITER_CENTS = 1_00
const LEADER_CENTS = 8_80
const CONTRIBUTION_OF_A_FRIEND = 10

/** The friends who are in no formed team yet, oldest first. */
function waitingFor(leader: Parent) {
  const placed = leader.formedTeams.flatMap(({ invitationIds }) => invitationIds)
  return invitationsBy(leader.id)
    .filter((invitation) => holds(invitation) && !placed.includes(invitation.id))
    .reverse()
}

function formTeamIfFull(leader: Parent, day?: string) {
  const paid = waitingFor(leader).filter(isRewarded)
  if (paid.length < FRIENDS_OF_A_TEAM) return
  leader.formedTeams.push({ id: nextId(), time: timeOn(day), invitationIds: paid.map(({ id }) => id), isAnnounced: false })
  changeBalance(leader, LEADER_CENTS, MoneyReason.Reward, day)
}

/** Who came by no link may name an inviter in the order. */
function namedInvitation(friend: Parent, inviterId?: number, day?: string) {
  const inviter = inviterId === undefined ? undefined : parentWithId(inviterId)
  return inviter && !descendsFrom(inviter.id, friend) ? addInvitation(inviter, friend, day) : undefined
}

/** `friend` has paid for a course. The first time, that rewards their inviter. An earlier `day` is for a made-up past. */
export function rewardInviter(friend: Parent, inviterId?: number, day?: string) {
  const invitation = invitationTo(friend.id) ?? namedInvitation(friend, inviterId, day)
  if (!invitation || isRewarded(invitation)) return
  const inviter = parentWithId(invitation.inviterId)!
  invitation.rewardCents = INVITER_CENTS
  changeBalance(inviter, INVITER_CENTS, MoneyReason.Reward, day)
  formTeamIfFull(inviter, day)
}

function memberOf({ id, phone, profile: { name, imagePath } }: Parent, createTime: string): TeamMember {
  const contributionValue = invitationsBy(id).filter(isRewarded).length * CONTRIBUTION_OF_A_FRIEND
  return { id, name, phone, imagePath, createTime, contributionValue }
}

/** The leader first. A team begins with its first friend. */
const membersOf = (leader: Parent, invitations: Invitation[]) => [
  memberOf(leader, invitations[0]?.time ?? timeOn()),
  ...invitations.map((invitation) => memberOf(friendOf(invitation), invitation.time)),
]

export const currentTeamOf = (leader: Parent) => membersOf(leader, waitingFor(leader))

function pastTeamOf(leader: Parent, { id, time, invitationIds }: FormedTeam): PastTeam {
  const invitations = state.invitations.filter((invitation) => invitationIds.includes(invitation.id))
  const memberList = membersOf(leader, invitations)
  return {
    id,
    teamNum: `p${id}`,
    contributionValue: memberList.reduce((sum, { contributionValue }) => sum + contributionValue, 0),
    memberCount: memberList.length,
    isCompleted: 1,
    completedDate: time,
    memberList,
  }
}

/** Newest first. */
export const pastTeamsOf = (leader: Parent) => leader.formedTeams.map((team) => pastTeamOf(leader, team)).reverse()

/** The news of the latest formed team. It is told once. */
export function takeTeamMessage(leader: Parent): TeamMessage | null {
  const latest = leader.formedTeams.at(-1)
  if (!latest || latest.isAnnounced) return null
  latest.isAnnounced = true
  const { id, teamNum, memberList } = pastTeamOf(leader, latest)
  return { ...memberList[0]!, id, teamNum, money: yuanOf(LEADER_CENTS) }
}
