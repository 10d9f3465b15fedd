import type { PkHomepageData } from '@/api/pk'

/** `freeCount` is the number of free quick battles per day, `useCount` how many of them are left today. */
type Allowance = Partial<Pick<PkHomepageData, 'freeCount' | 'useCount'>>

const ENTRY_FEE = 2

/** Returns the toast that refuses a quick battle, or undefined if it is allowed or its conditions have not loaded yet. */
export function refusalOfQuickBattle(coins: number | undefined, { useCount }: Allowance) {
  if (typeof coins === 'number' && coins < ENTRY_FEE) return '学币不足~'
  if (typeof useCount === 'number' && useCount <= 0) return '明日再来哦~'
}

/** Returns the note on the button for quick battles. If 7 of 10 free battles are left today, that is "(3/10)". */
export const usedQuickBattlesText = ({ freeCount, useCount = 0 }: Allowance) => (freeCount ? `(${freeCount - useCount}/${freeCount})` : '')
