import { ERRAND_HEADER } from '@/api/records'
import type { Context } from 'hono'
import { keepForEachParent, type Parent } from './state'

/* What moves money or coins, or hands in finished work, is sent again when its reply was lost. */

interface Answered {
  /** Newest first. */
  answered: { request: string; answer: unknown }[]
}

declare module './state' {
  interface Parent extends Answered {}
}

keepForEachParent<Answered>(() => ({ answered: [] }))

const KEPT = 200

/** An endpoint that acts once for each key, and gives a repeat the first answer. A refusal uses up no key. `act` may not wait. */
export function oncePerKey<Call extends { parent: Parent; context: Context }>(act: (call: Call) => unknown) {
  return (call: Call) => {
    const { parent, context } = call
    const key = context.req.header(ERRAND_HEADER)
    if (!key) return act(call)
    const request = `${context.req.path} ${key}`
    const earlier = parent.answered.find((known) => known.request === request)
    if (earlier) return earlier.answer
    const answer = act(call)
    parent.answered = [{ request, answer }, ...parent.answered].slice(0, KEPT)
    return answer
  }
}
