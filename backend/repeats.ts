import { ERRAND_HEADER } from '@/api/records'
import type { Context } from 'hono'
import { Refusal } from './refusal'
import { allOrNothing, keepForEachParent, type Parent } from './state'

/* What moves money or coins, or hands in finished work, is sent again when its reply was lost. */

type Outcome = { answer: unknown } | { refusal: { message: string; code: number } }

interface Answered {
  /** Newest first. */
  answered: ({ request: string } & Outcome)[]
}

declare module './state' {
  interface Parent extends Answered {}
}

keepForEachParent<Answered>(() => ({ answered: [] }))

const KEPT = 200

function repeated(outcome: Outcome) {
  // Not by `answer`: the data file leaves out one that is undefined.
  if ('refusal' in outcome) throw new Refusal(outcome.refusal.message, outcome.refusal.code)
  return outcome.answer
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
    const earlier = parent.answered.find((known) => known.request === request)
    if (earlier) return repeated(earlier)
    const remember = (outcome: Outcome) => void (parent.answered = [{ request, ...outcome }, ...parent.answered].slice(0, KEPT))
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
