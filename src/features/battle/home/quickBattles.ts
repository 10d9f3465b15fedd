import type { PkHomepageData } from '@/api/pk'

/** `useCount` is what is left of the day's `freeCount`. */
type Allowance = Partial<Pick<PkHomepageData, 'freeCount' | 'useCount'>>

const STAKE = 2

/** Why there is no quick battle now. What is not known yet refuses nothing. */
export function refusalOfQuickBattle(coins: number | undefined, { useCount }: Allowance) {
  if (typeof coins === 'number' && coins < STAKE) return '学币不足~'
  if (typeof useCount === 'number' && useCount <= 0) return '明日再来哦~'
}

/** The day's quick battles against the allowance. */
export const takenToday = ({ freeCount, useCount = 0 }: Allowance) => (freeCount ? `(${freeCount - useCount}/${freeCount})` : '')
