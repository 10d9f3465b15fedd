import { shallowRef } from 'vue'
import type { Lifetime } from '@/phone/lifetime'
import { evalStartMessage, type EvalApp, type EvalStartMessage } from './evaluation'
import { hasMicrophonePermission, requestMicrophonePermission } from './permission'
import type { SpeechService } from './service'

export const MICROPHONE_REFUSED = '请先打开APP的麦克风权限'
export const CONNECTION_FAILED = '语音服务连接失败，请重试'

export interface ReadinessOptions<Item> {
  /** A tap asks for a microphone that was refused; otherwise it only says so. */
  asksForMicrophone?: boolean
  /** A tap waits for a connection that is not there yet; otherwise it only says so. */
  waitsForService?: boolean
  /** What the service is told of the item, where that differs from the usual. */
  startMessage?: (usual: EvalStartMessage, item: Item, app: EvalApp | undefined) => object
}

/** What a reading needs before anybody is heard: the microphone, and a service that knows who reads and what. */
export function useReadiness<Item>(service: SpeechService, options: ReadinessOptions<Item>) {
  const { asksForMicrophone = false, waitsForService = false, startMessage = (usual) => usual } = options

  /** The microphone may be used, as far as the last look tells. */
  const granted = shallowRef(!asksForMicrophone)

  async function checkMicPermission() {
    try {
      granted.value = await requestMicrophonePermission()
    } catch (error) {
      console.warn('microphone permission', error)
    }
  }

  /** Tells the service what is about to be read. Answers with what stands in the way, '' when the child has been told. */
  async function announce({ item, text, life }: { item: Item | null | undefined; text: string; life: Lifetime }) {
    if (!granted.value) {
      if (asksForMicrophone) await checkMicPermission()
      // It may have been allowed in the phone's settings since.
      else granted.value = hasMicrophonePermission()
    }
    if (!granted.value) return asksForMicrophone ? '' : MICROPHONE_REFUSED
    if (!service.hasSignature()) {
      void service.getVerificationJsons()
      return '签名信息未加载'
    }
    if (item == null || !text) return '单词信息错误'
    service.initWebSocket()
    if (!service.client.isConnected) {
      if (!waitsForService) return '语音服务连接中，请稍后重试'
      if (!(await service.waitForWebSocket(life))) return CONNECTION_FAILED
    }
    const isSent = await service.client.sendNow(startMessage(evalStartMessage(text), item, service.app()))
    if (!isSent) return CONNECTION_FAILED
  }

  return { granted, checkMicPermission, announce }
}
