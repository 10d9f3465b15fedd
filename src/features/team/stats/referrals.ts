/*
 * Turns the referral statistics into counters for display, and a referred member into the address
 * of their study record.
 */
import type { ReferralStatistics, ReferredMember } from '@/api/group'
import { getAvatarUrl } from '@/shared/account/avatar'

/** Returns the numbers of direct and indirect referrals. For founders and VIPs the server sends the total, not the indirect ones. */
export function countersOf(statistics?: Partial<ReferralStatistics> | null) {
  // A missing or null number counts as 0, as do missing statistics.
  const count = (name: keyof ReferralStatistics) => statistics?.[name] || 0
  const directCoFounder = count('directRecommendationCoFounder')
  const directVip = count('directRecommendationVip')
  // With 12 VIPs in total and 4 direct ones, 8 are indirect. A total below the direct number gives
  // 0.
  return {
    directCount: count('directRecommendation'),
    indirectCount: count('indirectRecommendation'),
    directCoFounder,
    indirectCoFounder: Math.max(0, count('coFounder') - directCoFounder),
    directVip,
    indirectVip: Math.max(0, count('vip') - directVip),
  }
}

export type Counters = ReturnType<typeof countersOf>

export function studyRecordUrl({ id, name, phone, imagePath }: Pick<ReferredMember, 'id'> & Partial<ReferredMember>) {
  // Without the fallback, a missing value would be encoded as the text "undefined".
  const text = (value?: string) => encodeURIComponent(value ?? '')
  return `/pkg-study/record/index?userId=${id}&name=${text(name)}&phone=${text(phone)}&avatar=${text(getAvatarUrl(imagePath))}`
}
