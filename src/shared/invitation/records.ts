/*
 * Turns an invitation record into a row of the list, with empty texts and zero points where the
 * record has no value. The tab and the end time together choose the status, whose fields are
 * spread into the row.
 */
import type { InvitationRecord } from '@/api/group'
import { getAvatarUrl } from '@/shared/account/avatar'
import { isInviteEndTimeExpired } from '@/shared/account/inviter'

export type RewardTab = 'received' | 'pending'

function statusOf(tab: RewardTab, endTime?: string): { statusText: string; statusTag?: string } {
  // A received reward ignores the end time, even one that has long passed.
  if (tab === 'received') return { statusText: '已获得奖励' }
  return isInviteEndTimeExpired(endTime) ? { statusText: '已过了15分钟邀请时效', statusTag: '邀请失败' } : { statusText: '未到手奖励' }
}

/** Converts the server's record of an invitation to a row of the list. */
export const toInviteRow = (record: Partial<InvitationRecord>, tab: RewardTab) => ({
  id: record.id,
  avatar: getAvatarUrl(record.imagePath),
  name: record.name || record.nickName || '',
  phone: record.phone || '',
  date: record.createTime?.slice('YYYY-'.length, 'YYYY-MM-DD'.length) ?? '',
  points: record.changePoint ?? 0,
  ...statusOf(tab, record.endTime),
})
