import type { TodayStudyStats } from '@/api/studyCentre'
import type { UserProfile } from '@/store/account'

/** Returns the number of the medal's picture. Pictures are numbered from 0, medals and levels from 1. */
export const medalNumber = ({ userMedalVO, level }: Pick<UserProfile, 'userMedalVO' | 'level'>) => (userMedalVO?.sort || level || 1) - 1

export const todayFigures = (stats: Partial<TodayStudyStats> = {}) => [
  { label: '学习时长', value: stats.useTime ?? 0, unit: '分钟' },
  { label: '学习单词', value: stats.wordNew ?? 0, unit: '个' },
  { label: '学习句子', value: stats.syncNum ?? 0, unit: '个' },
  { label: '复习单词', value: stats.wordReview ?? 0, unit: '个' },
]
