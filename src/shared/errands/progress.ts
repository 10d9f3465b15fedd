import { getCachedUserId } from '@/api/student'
import { session } from '@/http/session'
import { addressOwner } from '@/phone/address'
import { usePage } from '@/phone/pages'
import { useUserStore } from '@/store/user'
import { sendProgress } from './delivery'
import { pendingWork, storeProgress, unsentProgress } from './journal'

export interface ProgressOptions<State = unknown> {
  /** The id of the work, made by `workIdOf`. With any other text, the progress stays on the phone and is not sent to the server. */
  workId: string
  /**
   * Returns how far the child has come, or undefined if there is nothing to save.
   *
   * `unsent` is the progress that is stored on the phone, and that the server may lack. A child can do the same work several times:
   * `pending` are the request bodies of finished rounds that the server has not accepted yet.
   */
  getProgress(unsent: State | undefined, pending: unknown[]): State | undefined
  /**
   * Whether the progress is a number that grows with each visit, such as seconds of reading. If the server refuses finished work, the seconds
   * of that work are added to those that the child has read since.
   */
  isSum?: boolean
  /** Whether the progress is also sent after the work is finished, such as scores that the server shows elsewhere. */
  outlastsWork?: boolean
}

/**
 * Returns a function that returns the id of the parent whose child works on the page. The id stays the same even if another parent signs
 * in. If the login has expired and the app was started again, nobody is signed in. The function then returns the id of the parent who last
 * used the page, which `showAddress` keeps in the browser's history.
 */
export function useWorkOwner() {
  let ownerId = getCachedUserId() ?? (addressOwner() as number | undefined)
  if (!ownerId && session.token()) void useUserStore().refreshUserInfo()
  return () => (ownerId ??= getCachedUserId())
}

/** Saves the progress of unfinished work whenever the page is hidden or closed. `useHandIn` with the option `progress` does the same. */
export function useProgress<State>({ workId, getProgress, isSum }: ProgressOptions<State>, isFinished = () => false) {
  const page = usePage()
  const ownerId = useWorkOwner()
  const unsent = () => unsentProgress<State>(workId, ownerId())
  /**
   * The last progress that has reached the server, as JSON. Unchanged progress is not sent again: it would replace newer progress from
   * another phone.
   */
  let lastSavedJson = ''

  /** Stores the progress on the phone, unless it equals `savedJson`. */
  function keep(savedJson?: string) {
    const pending = pendingWork(workId, ownerId()).map(({ request }) => request.data)
    const progress = getProgress(unsent(), pending)
    if (progress !== undefined && JSON.stringify(progress) !== savedJson) storeProgress(workId, progress, ownerId(), isSum)
  }

  function save() {
    if (!isFinished()) keep(lastSavedJson)
    const sent = unsent()
    void sendProgress(workId).then((hasArrived) => hasArrived && sent !== undefined && (lastSavedJson = JSON.stringify(sent)))
  }
  page.onHide(save)
  page.onUnload(save)

  return { keep: () => keep(), unsent }
}
