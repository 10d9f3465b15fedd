import { nextTick } from 'vue'
import type { Lifetime } from '@/phone/lifetime'

/** What a show of the home page does. */
export interface DailySteps {
  checkAppUpdate: () => void
  hideGuide: () => void
  isSignedIn: () => boolean
  receiveGuest: () => void
  settleTextbook: () => Promise<unknown>
  /** The new-user guide, or else the sign-in dialog. */
  startGuide: () => void
  hidePendingInfo: () => void
  checkPendingInfo: () => void
  finishLoginTasks: () => void
  /** Has to do with the parent's region and with who invited them. */
  settleOrigin: () => Promise<void>
  loadFigures: () => void
  loadSignStatus: () => void
}

/** Milliseconds. */
const GUIDE_DELAY = 200
export const SIGN_IN_DELAY = 500
export const PENDING_INFO_DELAY = 300

/**
 * The order of a show. It waits for the textbook, which everything else is about, and for the
 * region and the inviter; all other answers arrive when they do. `visit` ends when the next show
 * begins or when the parent changes, and with it whatever is left of this one.
 */
export async function runDailyRoutine(steps: DailySteps, visit: Lifetime) {
  steps.checkAppUpdate()
  steps.hideGuide()
  if (!steps.isSignedIn()) return steps.receiveGuest()

  await steps.settleTextbook()
  if (!visit.alive) return
  void nextTick(() => visit.after(GUIDE_DELAY, steps.startGuide))
  steps.hidePendingInfo()
  visit.after(PENDING_INFO_DELAY, steps.checkPendingInfo)
  steps.finishLoginTasks()

  await steps.settleOrigin()
  if (!visit.alive) return
  steps.loadFigures()
  steps.loadSignStatus()
}
