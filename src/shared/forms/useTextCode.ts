import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useCountdown } from '@/shared/controls/useCountdown'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

interface Options {
  /** What stands against sending, as the text to show; nothing when all is well. */
  objection?: () => string | false | undefined
  /** Objects during the wait, too, when a tap otherwise does nothing. */
  objectsWhileWaiting?: boolean
  /** As of `useCountdown`: the wait outlasts the page. */
  storedAs?: string
}

const WAIT_SECONDS = 60

/** Asks for a text-message code: one request at a time, and none for a minute after a code was sent. */
export function useTextCode(send: () => Promise<unknown>, { objection, objectsWhileWaiting, storedAs }: Options = {}) {
  const page = usePage()
  const wait = useCountdown(WAIT_SECONDS, { storedAs })

  const request = useSubmitOnce(async () => {
    const reason = (objectsWhileWaiting || !wait.left) && objection?.()
    if (reason) return toast(reason)
    if (wait.left) return
    try {
      await send()
      if (page.alive) toast('验证码已发送', { icon: 'success' })
      if (page.alive || storedAs) wait.start()
    } catch {
      if (page.alive) toast('获取验证码失败')
    }
  })

  return { request, wait }
}

export type TextCode = ReturnType<typeof useTextCode>
