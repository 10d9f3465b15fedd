import { getCachedUserId } from '@/api/student'
import { session } from '@/http/session'
import { addressOwner } from '@/phone/address'
import { usePage } from '@/phone/pages'
import { save } from './delivery'
import { handedIn, keepState, leftAt } from './journal'
import { useUserStore } from '@/store/user'

export interface HalfDone<State = unknown> {
  /** From `placeOf`; what has another place is not sent, and waits there for the work to be finished. */
  place: string
  /**
   * How far it has come; nothing when there is nothing to keep. `left` is what is kept already; `finished` are earlier
   * rounds that the server may still refuse.
   */
  state(left: State | undefined, finished: unknown[]): State | undefined
}

/**
 * Gives the parent whose work the page holds, also when it was opened again after their login had expired. Whoever uses
 * the phone later has not done it.
 */
export function useWorker() {
  let worker = getCachedUserId() ?? (addressOwner() as number | undefined)
  if (!worker && session.token()) void useUserStore().refreshUserInfo()
  return () => (worker ??= getCachedUserId())
}

/**
 * Keeps what a page saves by itself, and sends it: `save(place, state)` gives whether it has arrived. It belongs to whoever
 * works on the page, also when somebody else uses the phone by then.
 */
export function useSave() {
  const worker = useWorker()
  return (place: string, state: unknown) => {
    keepState(place, state, worker())
    return save(place)
  }
}

/** Keeps a page's half-done work, and sends it, whenever the page is left. `useHandIn` does so for work that it hands in. */
export function useHalfDone<State>({ place, state }: HalfDone<State>, isFinished = () => false) {
  const page = usePage()
  const worker = useWorker()
  const left = () => leftAt<State>(place, worker())
  /** What has arrived is not sent again: by then the server may have something newer from another phone. */
  let arrived = ''

  function keep(known?: string) {
    const finished = handedIn(place, worker()).map(({ request }) => request.data)
    const reached = state(left(), finished)
    if (reached !== undefined && JSON.stringify(reached) !== known) keepState(place, reached, worker())
  }

  function leave() {
    if (!isFinished()) keep(arrived)
    const kept = JSON.stringify(left())
    void save(place).then((hasArrived) => hasArrived && (arrived = kept))
  }
  page.onHide(leave)
  page.onUnload(leave)

  return { keep: () => keep(), left }
}
