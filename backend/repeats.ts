import { ERRAND_HEADER } from '@/api/records'
import type { Context } from 'hono'
import { Refusal } from './refusal'
import { allOrNothing, addSharedFields, state, type Parent } from './state'

/* What moves money or coins, or hands in finished work, is sent again when its reply was lost. */

type Outcome = { answer?: unknown } | { refusal: { message: string; code: number } }

interface Answered {
  /** By parent, path and key, oldest first. Each is an entry of its own, so that many of them make no write longer. */
  answered: Record<string, Outcome & { at: number }>
}

declare module './state' {
  interface State extends Answered {}
}

addSharedFields<Answered>(() => ({ answered: {} }))

/** In milliseconds: a child may be without a network for 30 days. */
const KEPT = 30 * 24 * 60 * 60 * 1000

function repeated(outcome: Outcome) {
  // Not by `answer`: the data file leaves out one that is undefined.
  if ('refusal' in outcome) throw new Refusal(outcome.refusal.message, outcome.refusal.code)
  return outcome.answer
}

function forgetOld() {
  for (const request of Object.keys(state.answered)) {
    if (Date.now() - state.answered[request]!.at < KEPT) return
    delete state.answered[request]
  }
}

/**
 * An endpoint that acts once for each key, and gives a repeat the first answer. A refusal is repeated, too: who was told
 * that nothing has happened can rely on it, even if the first request arrives after its repeat. `act` may not wait.
 */
export function oncePerKey<Call extends { parent: Parent; context: Context }>(act: (call: Call) => unknown) {
  return (call: Call) => {
    const { parent, context } = call
    const key = context.req.header(ERRAND_HEADER)
    if (!key) return act(call)
    const request = `${context.req.path} ${key}`
    const earlier = state.answered[`${parent.id} ${request}`]
    if (earlier) return repeated(earlier)
    function remember(outcome: Outcome) {
      forgetOld()
      state.answered[`${parent.id} ${request}`] = { at: Date.now(), ...outcome }
    }
    try {
      return allOrNothing(() => {
        const answer = act(call)
        remember({ answer })
        return answer
      })
    } catch (error) {
      if (error instanceof Refusal) allOrNothing(() => remember({ refusal: { message: error.message, code: error.code } }))
      throw error
    }
  }
}
