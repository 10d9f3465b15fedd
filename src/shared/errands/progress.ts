import { getCachedUserId } from '@/api/student'
import { session } from '@/http/session'
import { addressOwner } from '@/phone/address'
import { usePage } from '@/phone/pages'
import { useUserStore } from '@/store/user'
import { sendProgress } from './delivery'
import { pendingWork, storeProgress, unsentProgress } from './journal'

export interface ProgressOptions<State = unknown> {
  /** From `workIdOf`. With any other text, the progress stays on the phone until the work is finished. */
  workId: string
  /**
   * Returns how far the child has come, or undefined if there is nothing to save.
   *
   * `unsent` is the progress that the phone has stored and the server may lack. The child may also have finished the same work
   * before: `pending` are the request bodies of finished work that the server has not accepted yet.
   */
  getProgress(unsent: State | undefined, pending: unknown[]): State | undefined
  /** The progress is a number, such as seconds of reading, to which each visit adds. That of refused work is added again. */
  isSum?: boolean
}

/**
 * Returns a function for the id of the parent whose child works on the page. It stays the same when somebody else signs in. A
 * page that is opened again after an expired login knows it from its address.
 */
export function useWorkOwner() {
  let ownerId = getCachedUserId() ?? (addressOwner() as number | undefined)
  if (!ownerId && session.token()) void useUserStore().refreshUserInfo()
  return () => (ownerId ??= getCachedUserId())
}

/** Saves the progress of unfinished work whenever the page is hidden or closed. `useHandIn` does so by itself if it has `progress`. */
export function useProgress<State>({ workId, getProgress, isSum }: ProgressOptions<State>, isFinished = () => false) {
  const page = usePage()
  const ownerId = useWorkOwner()
  const unsent = () => unsentProgress<State>(workId, ownerId())
  /** The last progress that has reached the server, as JSON. It is not sent again: another phone may have saved newer progress. */
  let lastSavedJson = ''

  /** Stores the progress on the phone, unless it equals `savedJson`, which the server already has. */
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
