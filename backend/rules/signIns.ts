import type { SignStatus } from '@/api/parent'
import { addParentFields, type Parent } from '../state'
import { addDays, grantCoins, runOfDays, studyDays, today } from './ledger'
import { reportTask } from './tasks'

interface SignIns {
  /** Days with a sign-in, oldest first. */
  signIns: string[]
}

declare module '../state' {
  interface Parent extends SignIns {}
}

addParentFields<SignIns>(() => ({ signIns: [] }))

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

/** Signed in on every earlier day of study. */
export function demoSignIns(parent: Parent) {
  for (const day of studyDays(parent).filter((day) => day < today())) {
    parent.signIns.push(day)
    grantCoins(parent, signStatusOn(day, parent.signIns).effectiveDay, '每日签到', day)
  }
}
