import { getCachedUserId } from '@/api/student'
import { getHttpRejectMessage, isRefusal, isRejection } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'

/** The time between a lost reply and the look-up: the server may still be executing the request. */
const LOOKUP_DELAY = 1000

/**
 * Whether a record of the server has the values that were sent. Numbers and text are equal if they read the same (7 and "7"), and a
 * missing value equals null, 0 and ''.
 */
export const hasSameValues = (record: object, sent: object) =>
  Object.entries(sent).every(([field, value]) => String(record[field as keyof typeof record] || '') === String(value || ''))

/**
 * Sends a change for which the server takes no idempotency key, so that a retry would be refused or made twice:
 * `const add = useCheckedSend(addStudent, findAdded, '保存失败')`. After a lost reply, `find` looks for the change in the server's records.
 * If the parent tries again with the same values, `find` looks once more before anything is sent. The record that it finds is returned
 * as the answer.
 *
 * If the change fails, shows a toast with the server's reason or else `failureText`, and rejects.
 */
export function useCheckedSend<Body, Answer, Found>(
  send: (body: Body) => Promise<Answer>,
  find: (body: Body) => Promise<Found>,
  failureText: string,
) {
  const page = usePage()
  /** The last body to which there was no answer, as JSON. */
  let unansweredJson: string | undefined

  async function lookUp(body: Body) {
    toast('正在确认是否成功...', { duration: 3000 })
    await page.pause(LOOKUP_DELAY)
    try {
      return await find(body)
    } catch (failure) {
      // Some servers refuse to look for something that isn't there.
      if (isRejection(failure)) return undefined
      throw new Error('还没有结果，请稍后再试')
    }
  }

  async function sendOrFind(body: Body) {
    const json = JSON.stringify(body)
    const foundBefore = json === unansweredJson && (await lookUp(body))
    if (foundBefore) return foundBefore
    try {
      return await send(body)
    } catch (failure) {
      // After an expired login nobody is signed in, and the change was not made.
      if (isRefusal(failure) || !session.token()) throw failure
      unansweredJson = json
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
