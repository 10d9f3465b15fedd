import type { PastTeam, TeamMember, TeamMessage } from '@/api/group'
import { addParentFields, nextId, parentWithId, state, type Parent } from '../../state'
import { timeOn } from '../ledger'
import { changeBalance, MoneyReason, yuanOf } from '../wallet/money'
import { activeInvitationTo, addInvitation, descendsFrom, friendOf, invitationsBy, isActive, isRewarded } from './invitations'
import type { Invitation } from './invitations'

/*
 * Rewards for invitations, and group-buy teams. Each parent leads a team of invited friends. When six friends have paid for a
 * course, the team is complete ("formed"), and the leader's next team begins.
 */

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

const FRIENDS_PER_TEAM = 6
const INVITATION_REWARD_CENTS = 1_00
const TEAM_REWARD_CENTS = 8_80
const CONTRIBUTION_PER_FRIEND = 10

/** Returns the active invitations of friends who belong to no formed team yet, oldest first. */
function currentInvitationsOf(leader: Parent) {
  const idsInTeams = leader.formedTeams.flatMap(({ invitationIds }) => invitationIds)
  return invitationsBy(leader.id)
    .filter((invitation) => isActive(invitation) && !idsInTeams.includes(invitation.id))
    .reverse()
}

function formTeamIfFull(leader: Parent, day?: string) {
  const paid = currentInvitationsOf(leader).filter(isRewarded)
  if (paid.length < FRIENDS_PER_TEAM) return
  leader.formedTeams.push({ id: nextId(), time: timeOn(day), invitationIds: paid.map(({ id }) => id), isAnnounced: false })
  changeBalance(leader, TEAM_REWARD_CENTS, MoneyReason.Reward, day)
}

/** Adds an invitation for a friend who came without a link, but has entered the inviter's phone number in an order. */
function addOrderInvitation(friend: Parent, inviterId?: number, day?: string) {
  const inviter = inviterId === undefined ? undefined : parentWithId(inviterId)
  return inviter && !descendsFrom(inviter.id, friend) ? addInvitation(inviter, friend, day) : undefined
}

/**
 * Called when `friend` has paid for a course. The first time, their inviter gets a reward. `inviterId` is the inviter named in the
 * order, who counts only if the friend has no active invitation. Demo data passes an earlier `day`.
 */
export function rewardInviter(friend: Parent, inviterId?: number, day?: string) {
  const invitation = activeInvitationTo(friend.id) ?? addOrderInvitation(friend, inviterId, day)
  if (!invitation || isRewarded(invitation)) return
  const inviter = parentWithId(invitation.inviterId)!
  invitation.rewardCents = INVITATION_REWARD_CENTS
  changeBalance(inviter, INVITATION_REWARD_CENTS, MoneyReason.Reward, day)
  formTeamIfFull(inviter, day)
}

function memberOf({ id, phone, profile: { name, imagePath } }: Parent, createTime: string): TeamMember {
  const contributionValue = invitationsBy(id).filter(isRewarded).length * CONTRIBUTION_PER_FRIEND
  return { id, name, phone, imagePath, createTime, contributionValue }
}

/** Returns the leader and then the friends. The leader's date is that of the first friend, or now. */
const membersOf = (leader: Parent, invitations: Invitation[]) => [
  memberOf(leader, invitations[0]?.time ?? timeOn()),
  ...invitations.map((invitation) => memberOf(friendOf(invitation), invitation.time)),
]

export const currentTeamOf = (leader: Parent) => membersOf(leader, currentInvitationsOf(leader))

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

/** Returns the message about the latest formed team the first time, and null after that. */
export function takeTeamMessage(leader: Parent): TeamMessage | null {
  const latest = leader.formedTeams.at(-1)
  if (!latest || latest.isAnnounced) return null
  latest.isAnnounced = true
  const { id, teamNum, memberList } = pastTeamOf(leader, latest)
  return { ...memberList[0]!, id, teamNum, money: yuanOf(TEAM_REWARD_CENTS) }
}
