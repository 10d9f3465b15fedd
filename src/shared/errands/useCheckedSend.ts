import { getCachedUserId } from '@/api/student'
import { getHttpRejectMessage, isRefusal } from '@/http/messages'
import { session } from '@/http/session'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'

/** For a server that was reached, and is still at work. */
const BEFORE_LOOKING = 1000

/** Whether a record of the server holds what was sent, be it as number or text. For what was left out it may give null or 0. */
export const holds = (record: object, sent: object) =>
  Object.entries(sent).every(([field, value]) => String(record[field as keyof typeof record] || '') === String(value || ''))

/**
 * Sends a change that bears no key, and that the server would refuse or make twice when it came again:
 * `const add = useCheckedSend(addStudent, findAdded, '保存失败')`. When no answer came, `find` looks for the change
 * in what the server has, also before the same is sent once more; what it finds counts as the answer.
 * Rejects once it has told why: the server's reason, or else `failed`.
 */
export function useCheckedSend<Body, Answer, Found>(
  send: (body: Body) => Promise<Answer>,
  find: (body: Body) => Promise<Found>,
  failed: string,
) {
  const page = usePage()
  /** What was sent last without an answer. */
  let open: string | undefined

  async function look(body: Body) {
    toast('正在确认是否成功...', { duration: 3000 })
    await page.pause(BEFORE_LOOKING)
    try {
      return await find(body)
    } catch {
      throw new Error('还没有结果，请稍后再试')
    }
  }

  async function settle(body: Body) {
    const sent = JSON.stringify(body)
    const earlier = sent === open && (await look(body))
    if (earlier) return earlier
    try {
      return await send(body)
    } catch (failure) {
      // An expired login has refused the parent, and leaves nothing to look for.
      if (isRefusal(failure) || !session.token()) throw failure
      open = sent
      const found = await look(body)
      if (found) return found
      throw failure
    }
  }

  return async (body: Body) => {
    const parent = getCachedUserId()
    try {
      return await settle(body)
    } catch (failure) {
      const present = getCachedUserId()
      // The next parent has not sent it.
      if (!parent || !present || present === parent) toast(getHttpRejectMessage(failure, failed))
      throw failure
    }
  }
}
