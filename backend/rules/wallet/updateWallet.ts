import type { Parent } from '../../state'
import { returnExpiredGifts } from './gifts'
import { updatePayments } from './payments'
import { reviewWithdrawals } from './withdrawals'

/**
 * Applies everything that is due by now: expired orders and gifts, refunds, and reviews of withdrawals. There are no timers,
 * because a restart would stop them: requests that need the wallet call this first. Returns the parent.
 */
export function updateWallet(parent: Parent) {
  updatePayments(parent)
  reviewWithdrawals(parent)
  returnExpiredGifts(parent)
  return parent
}
