import { formatClock } from '@/shared/time/clock'

/** Returns "02:05" for 125 seconds, and only minutes from an hour on: "62分钟". A missing time counts as 0. */
export function formatTime2(seconds?: number | null) {
  const wholeSeconds = Math.floor(Number(seconds)) || 0
  const minutes = Math.floor(wholeSeconds / 60)
  return wholeSeconds < 3600 ? formatClock(minutes, wholeSeconds % 60) : `${minutes}分钟`
}

export const MAX_STARS = 5

/** Returns how many stars are filled for a rating. If it is not a number, none. */
export const starCount = (star: unknown) => (typeof star === 'number' ? Math.min(Math.max(star || 0, 0), MAX_STARS) : 0)

export interface TestFigures {
  right?: number
  wrong?: number
  /** The percentage of right words. */
  rate?: number
  /** Seconds. */
  useTime?: number
}

export const testFigures = ({ right, wrong, rate, useTime }: TestFigures) => [
  { label: '正确单词', value: right, unit: '个' },
  { label: '错误单词', value: wrong, unit: '个' },
  { label: '正确率', value: rate, unit: '%' },
  { label: '用时', value: formatTime2(useTime), unit: '' },
]
