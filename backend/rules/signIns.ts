import type { SignStatus } from '@/api/parent'
import { addParentFields, type Parent } from '../state'
import { addDays, grantCoins, streakOf, studyDays, today } from './ledger'
import { reportTask } from './tasks'

/* The daily sign-in on the "每日签到" card, which brings coins. It has nothing to do with the login. */

interface SignIns {
  /** Days with a sign-in, oldest first. */
  signIns: string[]
}

declare module '../state' {
  interface Parent extends SignIns {}
}

addParentFields<SignIns>(() => ({ signIns: [] }))

/** Day N of the card brings N coins. After the last day a new card begins. */
const CARD_DAYS = 7

export function signStatusOn(currentDay: string, days: string[]): SignStatus {
  const signedToday = days.includes(currentDay)
  const continuous = streakOf(days, currentDay)
  return {
    signedToday,
    signedYesterday: days.includes(addDays(currentDay, -1)),
    // After a full card, the next day begins with an empty one.
    effectiveDay: signedToday ? ((continuous - 1) % CARD_DAYS) + 1 : continuous % CARD_DAYS,
    continuous,
    cumulative: days.length,
  }
}

/** Signs in for today. A second sign-in changes nothing. */
export function signInToday(parent: Parent) {
  if (parent.signIns.includes(today())) return
  parent.signIns.push(today())
  grantCoins(parent, signStatusOn(today(), parent.signIns).effectiveDay, '每日签到')
  reportTask(parent, 'LOGIN')
}

/** Adds a sign-in for every earlier day with study. */
export function demoSignIns(parent: Parent) {
  for (const day of studyDays(parent).filter((day) => day < today())) {
    parent.signIns.push(day)
    grantCoins(parent, signStatusOn(day, parent.signIns).effectiveDay, '每日签到', day)
  }
}
