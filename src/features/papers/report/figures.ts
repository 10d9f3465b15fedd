import { formatClock } from '@/shared/time/clock'

type Figure = number | string | null | undefined

export function formatSecondsToTime(seconds: Figure) {
  const whole = Math.max(0, parseInt(String(seconds), 10) || 0)
  return formatClock(whole / 3600, (whole % 3600) / 60, whole % 60)
}

/** Returns an empty text if the rate is unknown. */
export const formatPercent = (rate: Figure) => (rate === null || rate === undefined ? '' : `${rate}%`)

/** Returns the advice for a rate of right answers. Its limits differ from those that `studyPlanOf` uses. */
export function getMasteryStatus(percentage: Figure) {
  const rate = Number(percentage)
  if (rate > 100 || rate < 0) return '—'
  if (rate >= 90) return '你真棒,已掌握!'
  return rate >= 60 ? '建议提升' : '急需提升'
}

/** Returns 1 to 3 stars for a difficulty of 1 to 5, and 0 for any other value. */
export function getStarCount(score: Figure) {
  const difficulty = parseFloat(String(score))
  if (!(difficulty >= 1 && difficulty <= 5)) return 0
  if (difficulty < 2.5) return 1
  return difficulty < 3.5 ? 2 : 3
}

export const getDifficultyLevel = (score: Figure) => (['—', '简单', '中等', '困难'] as const)[getStarCount(score)]
