import { usePage } from '@/phone/pages'
import { createSpeechService } from '@/shared/speech/service'
import { useReadAloudWith, type ReadAloudOptions } from '@/shared/speech/useReadAloud'
import { useUserStore } from '@/store/user'

/** The recorder starts this much later than on other pages. */
const BEFORE_RECORDING = 100

/** Reading aloud in a test: it goes on while the page is hidden, and the service is told the user's id as a text. */
export function useTestReading<Item>(options: ReadAloudOptions<Item>) {
  const page = usePage()
  const user = useUserStore()
  const service = createSpeechService(() => String(user.userInfo.id ?? ''))

  /** A tap leaves a lost connection to its own attempts, while it makes any. */
  function initWebSocket() {
    if (!service.client.isRetrying()) service.initWebSocket()
  }

  async function onRecord() {
    await page.pause(BEFORE_RECORDING)
    await options.onRecord?.()
  }

  return useReadAloudWith({ ...service, initWebSocket }, { ...options, onRecord })
}
