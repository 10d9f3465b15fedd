import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useCountdown } from '@/shared/controls/useCountdown'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

interface Options {
  /** Checks the form. Returns the message to show if no code can be requested, such as "请输入手机号". */
  objection?: () => string | false | undefined
  /** Shows the objection also during the countdown. By default, a tap does nothing then. */
  objectsWhileWaiting?: boolean
  /** With a key, the countdown goes on when the page is closed and opened again. */
  storageKey?: string
}

const WAIT_SECONDS = 60

/** Requests verification codes by text message. After each code, the user must wait a minute for the next one. */
export function useTextCode(send: () => Promise<unknown>, { objection, objectsWhileWaiting, storageKey }: Options = {}) {
  const page = usePage()
  const wait = useCountdown(WAIT_SECONDS, { storageKey })

  const request = useSubmitOnce(async () => {
    const reason = (objectsWhileWaiting || !wait.left) && objection?.()
    if (reason) return toast(reason)
    if (wait.left) return
    try {
      await send()
      if (page.alive) toast('验证码已发送', { icon: 'success' })
      if (page.alive || storageKey) wait.start()
    } catch {
      if (page.alive) toast('获取验证码失败')
    }
  })

  return { request, wait }
}

export type TextCode = ReturnType<typeof useTextCode>
