import { ERRAND_HEADER } from '@/api/records'
import type { Context } from 'hono'
import { Refusal } from './refusal'
import { addSharedFields, inTransaction, state, type Parent } from './state'

/*
 * Idempotency keys. The app sends a request again if its answer was lost. If the request moves money or coins, or hands in finished
 * work, it carries a key, so that it takes effect only once.
 */

type Outcome = { answer?: unknown } | { refusal: { message: string; code: number } }

interface Answered {
  /**
   * The outcomes of earlier requests, by parent id, path and key, oldest first. It is a record, as only its new entries are written
   * to the disk. A list would be written as a whole after every request.
   */
  answered: Record<string, Outcome & { at: number }>
}

declare module './state' {
  interface State extends Answered {}
}

addSharedFields<Answered>(() => ({ answered: {} }))

/** A child may be offline for up to 30 days before the app can send finished work. */
const KEY_LIFETIME = 30 * 24 * 60 * 60 * 1000

/** Returns the answer of an earlier request, or throws its refusal. */
function repeatOutcome(outcome: Outcome) {
  // An outcome without `answer` is a success, too: JSON drops an answer that is undefined.
  if ('refusal' in outcome) throw new Refusal(outcome.refusal.message, outcome.refusal.code)
  return outcome.answer
}

function removeExpiredKeys() {
  for (const request of Object.keys(state.answered)) {
    if (Date.now() - state.answered[request]!.at < KEY_LIFETIME) return
    delete state.answered[request]
  }
}

/**
 * Makes `act` run only once for each idempotency key; another request with the same key gets the first answer again. That includes
 * refusals: once the app has told the parent that a payment failed, a delayed request must not pay after all. `act` must be
 * synchronous.
 */
export function oncePerKey<Call extends { parent: Parent; context: Context }>(act: (call: Call) => unknown) {
  return (call: Call) => {
    const { parent, context } = call
    const key = context.req.header(ERRAND_HEADER)
    if (!key) return act(call)
    const request = `${context.req.path} ${key}`
    const earlier = state.answered[`${parent.id} ${request}`]
    if (earlier) return repeatOutcome(earlier)
    function saveOutcome(outcome: Outcome) {
      removeExpiredKeys()
      state.answered[`${parent.id} ${request}`] = { at: Date.now(), ...outcome }
    }
    try {
      return inTransaction(() => {
        const answer = act(call)
        saveOutcome({ answer })
        return answer
      })
    } catch (error) {
      if (error instanceof Refusal) inTransaction(() => saveOutcome({ refusal: { message: error.message, code: error.code } }))
      throw error
    }
  }
}
