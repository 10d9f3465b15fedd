import { formatClock } from '@/shared/time/clock'

/** Minutes and seconds, "02:05"; from an hour up whole minutes. No time counts as none. */
export function formatTime2(seconds?: number | null) {
  const whole = Math.floor(Number(seconds)) || 0
  const minutes = Math.floor(whole / 60)
  return whole < 3600 ? formatClock(minutes, whole % 60) : `${minutes}分钟`
}

export const MAX_STARS = 5

/** The filled stars of a rating on the screen; what is no number fills none. */
export const starCount = (star: unknown) => (typeof star === 'number' ? Math.min(Math.max(star || 0, 0), MAX_STARS) : 0)

/** How a test went. */
export interface TestFigures {
  right?: number
  wrong?: number
  /** Per cent. */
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
