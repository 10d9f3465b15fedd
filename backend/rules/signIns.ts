import type { SignStatus } from '@/api/parent'
import type { Parent } from '../state'
import { addDays, grantCoins, runOfDays, today } from './ledger'
import { reportTask } from './tasks'

/** Days on the card; day N brings N coins, and a full card is followed by a new one. */
const CARD = 7

export function signStatusOn(now: string, days: string[]): SignStatus {
  const signedToday = days.includes(now)
  const continuous = runOfDays(days, now)
  return {
    signedToday,
    signedYesterday: days.includes(addDays(now, -1)),
    // The morning after a full card shows an empty one.
    effectiveDay: signedToday ? ((continuous - 1) % CARD) + 1 : continuous % CARD,
    continuous,
    cumulative: days.length,
  }
}

/** Signs the parent in for today; a second time changes nothing. */
export function signInToday(parent: Parent) {
  if (parent.signIns.includes(today())) return
  parent.signIns.push(today())
  grantCoins(parent, signStatusOn(today(), parent.signIns).effectiveDay, '每日签到')
  reportTask(parent, 'LOGIN')
}
