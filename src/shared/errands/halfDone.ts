import { sendErrand } from '@/api/errand'
import type { Id } from '@/api/records'
import { getCachedUserId } from '@/api/student'
import { isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { getStored, removeStored, store, storedKeys } from '@/phone/storage'
import { waitAtMost } from '@/shared/time/waitAtMost'
import { openErrands } from './outbox'

/*
 * What a child has half-done stays on the phone until the server has it, or until it is finished and handed in.
 * Newer work takes the place of the older one. Nobody is told of it.
 */

/** Signing out forgets all places that begin like this. */
const MARK = 'HALF_DONE'

/** Where the phone keeps what `errand` sends, for each work by its id. */
export const placeOf = ({ url }: { url: string }, id: Id) => `${MARK} ${url} ${id}`

/**
 * What the server may not have yet. To lay it over what the server gives, read it before you ask: it may arrive
 * meanwhile, and still be missing from the answer.
 */
export const leftAt = <State>(place: string) => getStored(place) as State | undefined

/** The work was finished, but the server may not know yet: when it hears of that, it forgets how far the work had come. */
export const isHandedIn = (place: string) => openErrands().some(({ halfDone }) => halfDone?.place === place)

/** By place. Each waits for the one before, so that nothing older arrives after it. */
const underWay = new Map<string, Promise<void>>()

/** How long anything waits for it, in milliseconds: on a dead connection it would be a minute. */
const PATIENCE = 3000

/** Waits for what is on its way from there, but not for long: whatever the page saves later follows a late one. */
export const arrived = (place: string) => waitAtMost(PATIENCE, underWay.get(place))

async function deliver(place: string) {
  const [, url] = place.split(' ')
  const state = leftAt(place)
  if (!url || state === undefined || isHandedIn(place)) return
  const sender = session.token()
  try {
    await sendErrand({ url, data: state }, undefined, { hideErrorToast: true, hideBizErrorToast: true, unanswered: '' })
  } catch (failure) {
    if (!isRefusal(failure)) return
  }
  if (session.token() === sender && JSON.stringify(leftAt(place)) === JSON.stringify(state)) removeStored(place)
}

function send(place: string) {
  const before = underWay.get(place)
  const sending = before ? before.then(() => deliver(place)) : deliver(place)
  underWay.set(place, sending)
  void sending.then(() => underWay.get(place) === sending && underWay.delete(place))
}

/** Sends whatever is still kept. */
export function sendHalfDone() {
  for (const key of storedKeys()) if (key.startsWith(MARK)) send(key)
}

addEventListener('online', sendHalfDone)

export interface HalfDone<State = unknown> {
  /** From `placeOf`; what has another place is not sent, and waits there for the work to be finished. */
  place: string
  /** How far it has come; nothing when there is nothing to keep. `left` is what is kept already. */
  state(left?: State): State | undefined
}

/** Keeps a page's half-done work, and sends it, whenever the page is left. `useHandIn` does so for work that it hands in. */
export function useHalfDone<State>(work: HalfDone<State>, isWithErrand = () => false) {
  const { place } = work
  const page = usePage()
  let parent = getCachedUserId()

  function keep() {
    parent ??= getCachedUserId()
    // Whoever uses the phone by now has not done it.
    if (isWithErrand() || getCachedUserId() !== parent) return
    const reached = work.state(leftAt(place))
    if (reached !== undefined) store(place, reached)
  }

  function leave() {
    keep()
    send(place)
  }
  page.onHide(leave)
  page.onUnload(leave)

  /** Gives it to the errand that hands in the finished work. */
  function take() {
    keep()
    const taken = { place, state: leftAt(place) }
    removeStored(place)
    return taken
  }

  return { keep, take, left: () => leftAt<State>(place) }
}
