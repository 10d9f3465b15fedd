import { PURCHASE_HEADER } from '@/api/payments'
import type { Call } from './group'
import { keepForEachParent } from './state'

/* A request that moves money or coins is sent again when its reply was lost. */

interface Answered {
  /** Newest first. */
  answered: { request: string; answer: unknown }[]
}

declare module './state' {
  interface Parent extends Answered {}
}

keepForEachParent<Answered>(() => ({ answered: [] }))

const KEPT = 50

/** An endpoint that acts once for each key, and gives a repeat the first answer. A refusal uses up no key. `act` may not wait. */
export function oncePerKey<Body>(act: (call: Call<Body>) => unknown) {
  return (call: Call<Body>) => {
    const { parent, context } = call
    const key = context.req.header(PURCHASE_HEADER)
    if (!key) return act(call)
    const request = `${context.req.path} ${key}`
    const earlier = parent.answered.find((known) => known.request === request)
    if (earlier) return earlier.answer
    const answer = act(call)
    parent.answered = [{ request, answer }, ...parent.answered].slice(0, KEPT)
    return answer
  }
}
