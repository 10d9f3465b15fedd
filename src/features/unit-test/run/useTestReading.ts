import { usePage } from '@/phone/pages'
import { createSpeechService } from '@/shared/speech/service'
import { useReadAloudWith, type ReadAloudOptions } from '@/shared/speech/useReadAloud'
import { useUserStore } from '@/store/user'

/** In tests, the recorder starts this much later than on other pages. */
const EXTRA_RECORDING_DELAY = 100

/** Like `useReadAloud`, but goes on while the page is hidden, and sends the user's id to the speech service as a text. */
export function useTestReading<Item>(options: ReadAloudOptions<Item>) {
  const page = usePage()
  const user = useUserStore()
  const service = createSpeechService(() => String(user.userInfo.id ?? ''))

  /** Connects to the speech service, unless the socket is already reconnecting by itself. */
  function initWebSocket() {
    if (!service.client.isRetrying()) service.initWebSocket()
  }

  async function onRecord() {
    await page.pause(EXTRA_RECORDING_DELAY)
    await options.onRecord?.()
  }

  return useReadAloudWith({ ...service, initWebSocket }, { ...options, onRecord, readsUnsigned: true })
}
