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
  /** The connection is there, for the first time or again; or it broke. */
  onConnection?: (isThere: boolean) => void
}

/** One learner's connection to the battle server. It can change hands between pages, and does not retry in the background. */
export class PkWebSocket extends SocketClient {
  /** From the first retry until a connection opens; also after the last retry has failed. */
  private isReconnecting = false
  private isAppInBackground = false
  private wasConnected = false
  private hasBroken = false
  private closesWhenSent = false

  constructor(private readonly callbacks: PkWebSocketOptions) {
    super({
      name: 'PkWebSocket',
      url: callbacks.url,
      maxReconnectAttempts: callbacks.maxReconnectAttempts || 5,
      reconnectInterval: callbacks.reconnectInterval || 3000,
      heartbeatInterval: callbacks.heartbeatInterval || 100000,
      heartbeatMessage: HEARTBEAT,
      onOpen: () => {
        if (this.closesWhenSent) return this.close()
        console.log('PkWebSocket connect success')
        const tell = this.isReconnecting ? callbacks.onReconnectSuccess : callbacks.onOpen
        this.isReconnecting = false
        tell?.()
        this.tellConnection()
      },
      onMessage: (frame) => frame && callbacks.onMessage?.(frame),
      onError: (error) => {
        if (!this.isManuallyClosed) console.error('PkWebSocket connect fail:', error)
        callbacks.onError?.(error)
        this.tellConnection()
      },
      onClose: ({ code, reason }) => {
        callbacks.onClose?.(code, reason)
        this.tellConnection()
      },
      onReconnect: (attempt) => {
        this.isReconnecting = true
        callbacks.onReconnect?.(attempt)
      },
      // Whoever has left need not hear of it.
      onReconnectFailed: () => this.closesWhenSent || callbacks.onReconnectFailed?.(),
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

  /** The new owner hears at once of a connection that was interrupted before: news for them may have been held up. */
  setOnConnection(callback: (isThere: boolean) => void) {
    this.callbacks.onConnection = callback
    if (this.hasBroken && this.isConnected) callback(true)
  }

  setAppInBackground(isBackground: boolean) {
    this.isAppInBackground = isBackground
    if (this.readyState === WebSocketState.CLOSED && this.mayRetry()) this.connect()
  }

  override close(code?: number, reason?: string) {
    super.close(code, reason)
    this.isReconnecting = false
    this.closesWhenSent = false
  }

  /** Closes once all that was said is out, even if that takes another connection. */
  closeWhenSent() {
    if (this.isConnected) return this.close()
    this.closesWhenSent = true
    this.setAppInBackground(false)
  }

  override isRetrying() {
    return this.isReconnecting
  }

  /** Once for each change: a failure is told by two events, and so is every retry that fails. */
  private tellConnection() {
    if (this.isConnected === this.wasConnected) return
    this.wasConnected = this.isConnected
    this.hasBroken ||= !this.isConnected
    if (!this.isManuallyClosed) this.callbacks.onConnection?.(this.isConnected)
  }

  protected override mayRetry() {
    return super.mayRetry() && !this.isAppInBackground
  }
}

export const createPkWebSocket = (options: PkWebSocketOptions) => new PkWebSocket(options)
