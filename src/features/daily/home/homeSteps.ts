import { nextTick } from 'vue'
import type { Lifetime } from '@/phone/lifetime'

/** The steps that a home page takes whenever it is shown. */
export interface HomeSteps {
  checkAppUpdate: () => void
  hideGuide: () => void
  isSignedIn: () => boolean
  handleGuest: () => void
  loadTextbook: () => Promise<unknown>
  /** Opens the guide for new parents. If they have seen it, opens the dialog for the daily sign-in. */
  startGuide: () => void
  hidePendingInfo: () => void
  checkPendingInfo: () => void
  finishLoginTasks: () => void
  /** Tells the server who has invited the parent, and asks for the parent's region if it is unknown. */
  bindInviterAndAskRegion: () => Promise<void>
  loadFigures: () => void
  loadSignStatus: () => void
}

const GUIDE_DELAY = 200
export const SIGNIN_DIALOG_DELAY = 500
export const PENDING_INFO_DELAY = 300

/**
 * Runs the steps in their order. Waits for the textbook and for `bindInviterAndAskRegion`; the other requests run in the background.
 * Drops the remaining steps when `visit` ends, because the page is shown again or the parent has changed.
 */
export async function runHomeSteps(steps: HomeSteps, visit: Lifetime) {
  steps.checkAppUpdate()
  steps.hideGuide()
  if (!steps.isSignedIn()) return steps.handleGuest()

  await steps.loadTextbook()
  if (!visit.alive) return
  void nextTick(() => visit.after(GUIDE_DELAY, steps.startGuide))
  steps.hidePendingInfo()
  visit.after(PENDING_INFO_DELAY, steps.checkPendingInfo)
  steps.finishLoginTasks()

  await steps.bindInviterAndAskRegion()
  if (!visit.alive) return
  steps.loadFigures()
  steps.loadSignStatus()
}
