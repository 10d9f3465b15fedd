import type { Parent } from '../../state'
import { returnExpiredGifts } from './gifts'
import { updatePayments } from './payments'
import { reviewWithdrawals } from './withdrawals'

/**
 * Does what has fallen due since the wallet was last looked at, and gives the parent back. Nobody sits
 * behind this back-end and no timer runs: each step has its time, so a restart loses none.
 */
export function catchUp(parent: Parent) {
  updatePayments(parent)
  reviewWithdrawals(parent)
  returnExpiredGifts(parent)
  return parent
}
