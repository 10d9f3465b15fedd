import { httpGet, httpPost } from '@/http/http'
import type { Id, Paged, PageQuery } from './records'

/* Whom a parent has invited, and the teams that they form. */

interface Person {
  id: number
  name: string
  phone: string
  imagePath: string
  createTime: string
}

export interface TeamMember extends Person {
  contributionValue: number
}

export interface PastTeam {
  id: number
  teamNum: Id
  contributionValue: number
  memberCount: number
  isCompleted: number
  completedDate: string
  memberList: TeamMember[]
}

/** The message that a team was formed. It names the team's leader. */
export interface TeamMessage extends TeamMember {
  teamNum: Id
  money: number
}

export interface ReferralStatistics {
  coFounder: number
  vip: number
  directRecommendation: number
  indirectRecommendation: number
  directRecommendationCoFounder: number
  directRecommendationVip: number
}

export interface ReferredMember extends Person {
  roleName: string
  changePoint: number
}

export interface InvitationRecord extends Person {
  nickName?: string
  /** The signed-in parent's reward for the invitation, in yuan. */
  changePoint: number
  /** Until when a pending reward can still be earned. */
  endTime?: string
}

export interface ClassHourSummary {
  /** Class hours bought and used. */
  num: number
  useNum: number | string
  studentList: unknown[]
}

export const getTeamInfo = () => httpGet<TeamMember[]>('/parent/group/getTeamInfo')
export const getHistoryTeamInfo = (params: PageQuery) => httpGet<Paged<PastTeam>>('/parent/group/getHistoryTeamInfo', params)
export const getTeamMessage = () => httpGet<TeamMessage | null>('/parent/group/getTeamMessage')
export const getDataStatistics = () => httpGet<ReferralStatistics>('/parent/group/getDataStatistics')

/** `type` 0: members whom the parent has invited; 1: members invited by these. */
export const getTeamData = (data: { type: 0 | 1 } & PageQuery) => httpPost<Paged<ReferredMember>>('/parent/group/getTeamData', data)

/** `type` 0: received rewards, 1: pending ones. */
export const getInvitationRecord = (params: { type: 0 | 1 } & PageQuery) =>
  httpGet<Paged<InvitationRecord>>('/parent/group/getInvitationRecord', params)

/** Returns the class hours of the member `parentId`. */
export const getClassHourNum = ({ phone, parentId }: { phone: string; parentId: Id }) =>
  httpGet<ClassHourSummary>('/parent/goods/getClassHourNum', { phone, parentId: String(parentId) })
