import { HEARTBEAT } from '@/api/pkSocket'
import { SocketClient, WebSocketState } from '@/shared/socket/client'

export interface PkWebSocketOptions {
  url: string
  maxReconnectAttempts?: number
  reconnectInterval?: number
  heartbeatInterval?: number
  /** Called when a connection opens, except after retries: then `onReconnectSuccess` is called instead. */
  onOpen?: () => void
  onReconnectSuccess?: () => void
  onMessage?: (frame: unknown) => void
  onError?: (error: unknown) => void
  onClose?: (code: number, reason: string) => void
  /** Called when a retry is scheduled. `attempt` counts from 1. */
  onReconnect?: (attempt: number) => void
  onReconnectFailed?: () => void
  /** Called whenever the connection opens or breaks, but not when the app closes it. */
  onConnection?: (isConnected: boolean) => void
}

/**
 * The learner's connection to the battle server. The match page hands it on to the game page, which replaces its callbacks. It does not
 * reconnect while the app is in the background.
 */
export class PkWebSocket extends SocketClient {
  /** Set from the first retry until a connection opens. It stays set after the last retry has failed. */
  private isReconnecting = false
  private isAppInBackground = false
  private wasConnected = false
  private wasInterrupted = false
  private isClosingWhenSent = false

  constructor(private readonly callbacks: PkWebSocketOptions) {
    super({
      name: 'PkWebSocket',
      url: callbacks.url,
      maxReconnectAttempts: callbacks.maxReconnectAttempts || 5,
      reconnectInterval: callbacks.reconnectInterval || 3000,
      heartbeatInterval: callbacks.heartbeatInterval || 100000,
      heartbeatMessage: HEARTBEAT,
      onOpen: () => {
        if (this.isClosingWhenSent) return this.close()
        console.log('PkWebSocket connect success')
        const notify = this.isReconnecting ? callbacks.onReconnectSuccess : callbacks.onOpen
        this.isReconnecting = false
        notify?.()
        this.reportConnection()
      },
      onMessage: (frame) => frame && callbacks.onMessage?.(frame),
      onError: (error) => {
        if (!this.isManuallyClosed) console.error('PkWebSocket connect fail:', error)
        callbacks.onError?.(error)
        this.reportConnection()
      },
      onClose: ({ code, reason }) => {
        callbacks.onClose?.(code, reason)
        this.reportConnection()
      },
      onReconnect: (attempt) => {
        this.isReconnecting = true
        callbacks.onReconnect?.(attempt)
      },
      // After `closeWhenSent` the learner has left the battle: no error message then.
      onReconnectFailed: () => this.isClosingWhenSent || callbacks.onReconnectFailed?.(),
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

  /**
   * Replaces `onConnection`. If the connection broke earlier and is open again, calls the new callback at once: the game page then
   * waits longer for the opponent's messages, which may be late.
   */
  setOnConnection(callback: (isConnected: boolean) => void) {
    this.callbacks.onConnection = callback
    if (this.wasInterrupted && this.isConnected) callback(true)
  }

  setAppInBackground(isBackground: boolean) {
    this.isAppInBackground = isBackground
    if (this.readyState === WebSocketState.CLOSED && this.canRetry()) this.connect()
  }

  override close(code?: number, reason?: string) {
    super.close(code, reason)
    this.isReconnecting = false
    this.isClosingWhenSent = false
  }

  /** Sends the queued messages and closes the connection. If the connection is broken, reconnects first. */
  closeWhenSent() {
    if (this.isConnected) return this.close()
    this.isClosingWhenSent = true
    this.setAppInBackground(false)
  }

  override isRetrying() {
    return this.isReconnecting
  }

  /** Calls `onConnection` once per change: the browser reports a failure with two events, "error" and "close". */
  private reportConnection() {
    if (this.isConnected === this.wasConnected) return
    this.wasConnected = this.isConnected
    this.wasInterrupted ||= !this.isConnected
    if (!this.isManuallyClosed) this.callbacks.onConnection?.(this.isConnected)
  }

  protected override canRetry() {
    return super.canRetry() && !this.isAppInBackground
  }
}

export const createPkWebSocket = (options: PkWebSocketOptions) => new PkWebSocket(options)
