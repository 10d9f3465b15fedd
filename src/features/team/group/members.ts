import type { TeamMember } from '@/api/group'
import type { Page } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import type { UserProfile } from '@/store/account'
import { storeForParent } from '@/store/parentData'

const MAX_SLOTS = 7
const STORED_AS = 'TEAM_MEMBER_LIST'

export const asMembers = (value: unknown) => (Array.isArray(value) ? (value as TeamMember[]) : [])

/** The leader's place and the six others; a free one holds nothing. */
export function slotsOf(members: TeamMember[]) {
  const [leader, ...others] = Array.from({ length: MAX_SLOTS }, (_, index) => members.at(index))
  return { leader, others }
}

/** Whose figures head the team page: the parent's own, else the leader's. */
export function headerMemberOf(members: TeamMember[], { id, userId }: Partial<UserProfile>) {
  const ownId = id || userId
  return (ownId && members.find((member) => member.id === ownId)) || members[0]
}

/** The list also goes into storage, where the members page finds it after a restart. */
export async function openMembers(page: Page, members: TeamMember[]) {
  storeForParent(STORED_AS, members)
  const opened = await page.open('/pkg-extra/team/members')
  opened?.channel.emit('initMembers', members)
}

export function storedMembers() {
  try {
    return asMembers(getStored(STORED_AS))
  } catch (error) {
    console.error('读取缓存团队成员失败', error)
    return []
  }
}
