import { getVerificationJson, type EvalSignature } from '@/api/sig'
import { SPEECH_SOCKET_URL } from '@/http/hosts'
import type { Lifetime } from '@/phone/lifetime'
import { WebSocketState } from '@/shared/socket/client'
import { completeSignature, evalAppOf, type EvalResult } from './evaluation'
import { WebSocketClient } from './ws'

interface SpeechListener {
  /** An answer; `refText` when it names what was read. */
  result: (result: EvalResult, refText?: string) => void
  error: () => void
  close: () => void
}

export type SpeechService = ReturnType<typeof createSpeechService>

/** A page's connection to the speech service. It says who is reading whenever the socket opens. */
export function createSpeechService(userId: () => number | string | undefined) {
  let listener: SpeechListener | undefined
  let signature: EvalSignature | undefined
  let closed = false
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

  async function getVerificationJsons() {
    try {
      signature = completeSignature(await getVerificationJson(), userId())
      if (client.isConnected) sendVerificationData()
    } catch (error) {
      console.error('获取签名失败', error)
    }
  }

  const app = () => signature && evalAppOf(signature)

  function sendVerificationData() {
    if (!signature) return
    const known = app()
    if (known) void client.sendNow({ app: known })
    else console.warn('签名信息不完整')
  }

  function initWebSocket() {
    if (!closed && client.readyState === WebSocketState.CLOSED) client.connect()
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

  /** For good. */
  function close() {
    closed = true
    client.close()
  }

  return {
    client,
    app,
    hasSignature: () => !!signature?.sig,
    listen: (hearing: SpeechListener) => void (listener = hearing),
    getVerificationJsons,
    initWebSocket,
    waitForWebSocket,
    close,
  }
}
