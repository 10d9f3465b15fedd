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
  /** The state is a number to which each visit adds its own: what was refused is added again. */
  adds?: boolean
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

/** Keeps a page's half-done work, and sends it, whenever the page is left. `useHandIn` does so for work that it hands in. */
export function useHalfDone<State>({ place, state, adds }: HalfDone<State>, isFinished = () => false) {
  const page = usePage()
  const worker = useWorker()
  const left = () => leftAt<State>(place, worker())
  /** What has arrived is not sent again: by then the server may have something newer from another phone. */
  let arrived = ''

  function keep(known?: string) {
    const finished = handedIn(place, worker()).map(({ request }) => request.data)
    const reached = state(left(), finished)
    if (reached !== undefined && JSON.stringify(reached) !== known) keepState(place, reached, worker(), adds)
  }

  function leave() {
    if (!isFinished()) keep(arrived)
    const kept = left()
    void save(place).then((hasArrived) => hasArrived && kept !== undefined && (arrived = JSON.stringify(kept)))
  }
  page.onHide(leave)
  page.onUnload(leave)

  return { keep: () => keep(), left }
}
