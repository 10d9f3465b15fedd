import { socketsSupported } from '@/phone/socket'
import { SocketClient, textOf, type SocketOptions } from '@/shared/socket/client'

export type WebSocketClientOptions = Pick<SocketOptions, 'url'> & Partial<SocketOptions>

/** The socket to the speech service. Unlike other sockets, it can send recordings. */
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

  /** Sends a text only if the socket is open, and does not queue it. Resolves with whether it was sent. */
  sendNow(data: string | object) {
    return this.sendUnqueued(textOf(data))
  }

  /** Sends a binary frame only if the socket is open, and does not queue it. Resolves with whether it was sent. */
  async sendBinary(bytes: ArrayBuffer) {
    if (!this.isConnected) console.warn('WebSocket is not connected, cannot send binary data')
    return this.sendUnqueued(bytes)
  }
}
