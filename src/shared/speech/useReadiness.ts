import { shallowRef } from 'vue'
import type { Lifetime } from '@/phone/lifetime'
import { waitAtMost } from '@/shared/time/waitAtMost'
import { evalStartMessage, type EvalApp, type EvalStartMessage } from './evaluation'
import { hasMicrophonePermission, requestMicrophonePermission } from './permission'
import type { SpeechService } from './service'

export const MICROPHONE_REFUSED = '请先打开APP的麦克风权限'
export const CONNECTION_FAILED = '语音服务连接失败，请重试'

/** How long a tap waits for the signature, if the child can read without it. */
const SIGNATURE_TIMEOUT = 3000

export interface ReadinessOptions<Item> {
  /** Without the microphone permission, a tap asks for it. By default, it only shows a toast. */
  asksForMicrophone?: boolean
  /** While the service is not connected, a tap waits for the connection. By default, it only shows a toast. */
  waitsForService?: boolean
  /** Whether the child can read although the signature can't be loaded. By default, a tap only shows a toast. */
  readsUnsigned?: boolean
  /** Returns the message that tells the service what will be read. By default, that is `defaultMessage`. */
  startMessage?: (defaultMessage: EvalStartMessage, item: Item, app: EvalApp | undefined) => object
}

/** Checks what a recording needs: the microphone permission, and a connection to the speech service. */
export function useReadiness<Item>(service: SpeechService, options: ReadinessOptions<Item>) {
  const { asksForMicrophone = false, waitsForService = false, readsUnsigned = false } = options
  const { startMessage = (defaultMessage) => defaultMessage } = options

  /** The result of the latest check of the microphone permission. Until the first check, true unless `asksForMicrophone` is set. */
  const granted = shallowRef(!asksForMicrophone)

  async function checkMicPermission() {
    try {
      granted.value = await requestMicrophonePermission()
    } catch (error) {
      console.warn('microphone permission', error)
    }
  }

  /**
   * Tells the service which text will be read. Returns undefined if the recording can begin, otherwise the text of a toast that says why
   * not. The text is empty if a dialog has told the user already.
   */
  async function prepare({ item, text, life }: { item: Item | null | undefined; text: string; life: Lifetime }) {
    if (!granted.value) {
      if (asksForMicrophone) await checkMicPermission()
      // The user may have granted the permission in the system settings meanwhile.
      else granted.value = hasMicrophonePermission()
    }
    if (!granted.value) return asksForMicrophone ? '' : MICROPHONE_REFUSED
    if (!service.hasSignature()) {
      const loading = service.getVerificationJsons()
      if (!readsUnsigned) return '签名信息未加载'
      await waitAtMost(SIGNATURE_TIMEOUT, loading)
    }
    if (item == null || !text) return '单词信息错误'
    service.initWebSocket()
    if (!service.client.isConnected) {
      if (!waitsForService) return '语音服务连接中，请稍后重试'
      if (!(await service.waitForWebSocket(life))) return CONNECTION_FAILED
    }
    const isSent = await service.client.sendNow(startMessage(evalStartMessage(text), item, service.getEvalApp()))
    if (!isSent) return CONNECTION_FAILED
  }

  return { granted, checkMicPermission, prepare }
}
