import { getVerificationJson, type EvalSignature } from '@/api/sig'
import { SPEECH_SOCKET_URL } from '@/http/hosts'
import type { Lifetime } from '@/phone/lifetime'
import { WebSocketState } from '@/shared/socket/client'
import { completeSignature, evalAppOf, type EvalResult } from './evaluation'
import { WebSocketClient } from './ws'

interface SpeechListener {
  /** `refText` is the text that was read, if the service returns it. */
  result: (result: EvalResult, refText?: string) => void
  error: () => void
  close: () => void
}

export type SpeechService = ReturnType<typeof createSpeechService>

/** Creates a connection to the speech service. It authenticates itself whenever the socket opens. */
export function createSpeechService(userId: () => number | string | undefined) {
  let listener: SpeechListener | undefined
  let signature: EvalSignature | undefined
  let isClosed = false
  const client = new WebSocketClient({
    url: SPEECH_SOCKET_URL,
    reconnectInterval: 5000,
    maxReconnectAttempts: 10,
    heartbeatInterval: 0,
    heartbeatMessage: '',
    onOpen: sendVerificationData,
    onMessage: handleWsMessage,
    onError: () => listener?.error(),
    onClose: () => listener?.close(),
  })

  /** Loads the signature, and authenticates the connection with it if the socket is open already. */
  async function getVerificationJsons() {
    try {
      // May be empty, whatever its type says.
      const answer = await getVerificationJson()
      signature = answer && completeSignature(answer, userId())
      if (client.isConnected) sendVerificationData()
    } catch (error) {
      console.error('获取签名失败', error)
    }
  }

  const getEvalApp = () => signature && evalAppOf(signature)

  function sendVerificationData() {
    if (!signature) return
    const app = getEvalApp()
    if (app) void client.sendNow({ app })
    else console.warn('签名信息不完整')
  }

  function initWebSocket() {
    if (!isClosed && client.readyState === WebSocketState.CLOSED) client.connect()
  }

  async function waitForWebSocket(life: Lifetime, timeout = 5000) {
    for (let waited = 0; waited < timeout && !client.isConnected; waited += 200) await life.pause(200)
    return client.isConnected
  }

  function handleWsMessage(frame: unknown) {
    if (!frame || typeof frame !== 'object') return
    const { type, refText, result } = frame as { type?: string; refText?: string; result?: EvalResult }
    if (type === 'heartbeat') return
    if (result) listener?.result(result, refText)
    else console.warn('未找到评测结果字段')
  }

  /** Closes the connection for good: `initWebSocket` does not open it again. */
  function close() {
    isClosed = true
    client.close()
  }

  return {
    client,
    getEvalApp,
    /** Also true if the signature is incomplete: then the service gives no score, but the child can read. */
    hasSignature: () => !!signature,
    listen: (newListener: SpeechListener) => void (listener = newListener),
    getVerificationJsons,
    initWebSocket,
    waitForWebSocket,
    close,
  }
}
