import { socketsSupported } from '@/phone/socket'
import { SocketClient, textOf, type SocketOptions } from '@/shared/socket/client'

export type WebSocketClientOptions = Pick<SocketOptions, 'url'> & Partial<SocketOptions>

/** The socket of the speech service, which also takes recordings. */
export class WebSocketClient extends SocketClient {
  constructor(options: WebSocketClientOptions) {
    super({
      name: 'WebSocket',
      reconnectInterval: 3000,
      maxReconnectAttempts: 5,
      heartbeatInterval: 10000,
      heartbeatMessage: { type: 'heartbeat' },
      ...options,
    })
  }

  get isSupported() {
    return socketsSupported()
  }

  sendMessage(type: string, data: unknown) {
    this.send({ type, data })
  }

  /** Sends a text that makes sense now or never. False when it did not leave. */
  sendNow(data: string | object) {
    return this.sendUnqueued(textOf(data))
  }

  /** Binary frames are never kept for later. False when the frame did not leave. */
  async sendBinary(bytes: ArrayBuffer) {
    if (!this.isConnected) console.warn('WebSocket is not connected, cannot send binary data')
    return this.sendUnqueued(bytes)
  }
}
