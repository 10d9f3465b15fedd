import { getCachedUserId } from '@/api/student'
import { getHttpRejectMessage, isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'

/** Gives the server time to complete a request whose reply was lost. */
const LOOKUP_DELAY = 1000

/**
 * Whether a record of the server has the values that were sent. A number may have become text; for a value that was left out, the
 * record may have null or 0.
 */
export const hasSameValues = (record: object, sent: object) =>
  Object.entries(sent).every(([field, value]) => String(record[field as keyof typeof record] || '') === String(value || ''))

/**
 * Sends a change for which the server takes no idempotency key, so that a retry would be refused or made twice:
 * `const add = useCheckedSend(addStudent, findAdded, '保存失败')`. After a lost reply, `find` looks for the change in the
 * server's records, and again before the parent's next try with the same values. What it finds is returned as the answer.
 *
 * Rejects after a toast with the reason: the server's, or else `failureText`.
 */
export function useCheckedSend<Body, Answer, Found>(
  send: (body: Body) => Promise<Answer>,
  find: (body: Body) => Promise<Found>,
  failureText: string,
) {
  const page = usePage()
  /** The last body that was sent without an answer, as JSON. */
  let unanswered: string | undefined

  async function lookUp(body: Body) {
    toast('正在确认是否成功...', { duration: 3000 })
    await page.pause(LOOKUP_DELAY)
    try {
      return await find(body)
    } catch {
      throw new Error('还没有结果，请稍后再试')
    }
  }

  async function sendOrFind(body: Body) {
    const json = JSON.stringify(body)
    const earlier = json === unanswered && (await lookUp(body))
    if (earlier) return earlier
    try {
      return await send(body)
    } catch (failure) {
      // After an expired login nobody is signed in, and the change was not made.
      if (isRefusal(failure) || !session.token()) throw failure
      unanswered = json
      const found = await lookUp(body)
      if (found) return found
      throw failure
    }
  }

  return async (body: Body) => {
    const senderId = getCachedUserId()
    try {
      return await sendOrFind(body)
    } catch (failure) {
      const parentId = getCachedUserId()
      const isOtherParent = senderId && parentId && parentId !== senderId
      if (!isOtherParent) toast(getHttpRejectMessage(failure, failureText))
      throw failure
    }
  }
}
