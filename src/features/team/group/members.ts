import type { TeamMember } from '@/api/group'
import type { Page } from '@/phone/pages'
import { getStored } from '@/phone/storage'
import type { UserProfile } from '@/store/account'
import { storeForParent } from '@/store/parentData'

const MAX_SLOTS = 7
const STORAGE_KEY = 'TEAM_MEMBER_LIST'

export const asMembers = (value: unknown) => (Array.isArray(value) ? (value as TeamMember[]) : [])

/** Returns the leader and the six other places of the team. A free place is undefined. */
export function slotsOf(members: TeamMember[]) {
  const [leader, ...others] = Array.from({ length: MAX_SLOTS }, (_, index) => members.at(index))
  return { leader, others }
}

/** Returns the member in the header of the team page: the signed-in parent or, if they are not in the team, the leader. */
export function headerMemberOf(members: TeamMember[], { id, userId }: Partial<UserProfile>) {
  const ownId = id || userId
  return (ownId && members.find((member) => member.id === ownId)) || members[0]
}

/** Opens the members page with this list. The list is also stored, because the phone may reload that page. */
export async function openMembers(page: Page, members: TeamMember[]) {
  storeForParent(STORAGE_KEY, members)
  const opened = await page.open('/pkg-extra/team/members')
  opened?.channel.emit('initMembers', members)
}

export function storedMembers() {
  try {
    return asMembers(getStored(STORAGE_KEY))
  } catch (error) {
    console.error('读取缓存团队成员失败', error)
    return []
  }
}
