import { HEARTBEAT } from '@/api/pkSocket'
import { SocketClient, WebSocketState } from '@/shared/socket/client'

export interface PkWebSocketOptions {
  url: string
  maxReconnectAttempts?: number
  reconnectInterval?: number
  heartbeatInterval?: number
  /** A connection opened, but not one that ends a run of retries: that is told by `onReconnectSuccess`. */
  onOpen?: () => void
  onReconnectSuccess?: () => void
  onMessage?: (frame: unknown) => void
  onError?: (error: unknown) => void
  onClose?: (code: number, reason: string) => void
  /** A retry is planned; `attempt` counts from 1. */
  onReconnect?: (attempt: number) => void
  onReconnectFailed?: () => void
}

/** One learner's connection to the battle server. It can change hands between pages, and does not retry in the background. */
export class PkWebSocket extends SocketClient {
  /** From the first retry until a connection opens; also after the last retry has failed. */
  private isReconnecting = false
  private isAppInBackground = false

  constructor(private readonly callbacks: PkWebSocketOptions) {
    super({
      name: 'PkWebSocket',
      url: callbacks.url,
      maxReconnectAttempts: callbacks.maxReconnectAttempts || 5,
      reconnectInterval: callbacks.reconnectInterval || 3000,
      heartbeatInterval: callbacks.heartbeatInterval || 100000,
      heartbeatMessage: HEARTBEAT,
      onOpen: () => {
        console.log('PkWebSocket connect success')
        const tell = this.isReconnecting ? callbacks.onReconnectSuccess : callbacks.onOpen
        this.isReconnecting = false
        tell?.()
      },
      onMessage: (frame) => frame && callbacks.onMessage?.(frame),
      onError: (error) => {
        if (!this.isManuallyClosed) console.error('PkWebSocket connect fail:', error)
        callbacks.onError?.(error)
      },
      onClose: ({ code, reason }) => callbacks.onClose?.(code, reason),
      onReconnect: (attempt) => {
        this.isReconnecting = true
        callbacks.onReconnect?.(attempt)
      },
      onReconnectFailed: () => callbacks.onReconnectFailed?.(),
    })
  }

  sendMessage(data: string | object) {
    this.send(data)
  }

  setOnMessage(callback: PkWebSocketOptions['onMessage']) {
    this.callbacks.onMessage = callback
  }

  setOnOpen(callback: PkWebSocketOptions['onOpen']) {
    this.callbacks.onOpen = callback
  }

  setAppInBackground(isBackground: boolean) {
    this.isAppInBackground = isBackground
    if (this.readyState === WebSocketState.CLOSED && this.mayRetry()) this.connect()
  }

  override close(code?: number, reason?: string) {
    super.close(code, reason)
    this.isReconnecting = false
  }

  override isRetrying() {
    return this.isReconnecting
  }

  protected override mayRetry() {
    return super.mayRetry() && !this.isAppInBackground
  }
}

export const createPkWebSocket = (options: PkWebSocketOptions) => new PkWebSocket(options)
