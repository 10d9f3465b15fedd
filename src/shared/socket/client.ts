import { connectSocket, type PhoneSocket } from '@/phone/socket'

export const WebSocketState = { CONNECTING: 0, OPEN: 1, CLOSING: 2, CLOSED: 3 } as const

export interface SocketOptions {
  /** How log lines call the client. */
  name: string
  url: string
  protocols?: string | string[]
  /** Wait before a reconnect, and how often one is tried. */
  reconnectInterval: number
  maxReconnectAttempts: number
  /** 0: no heartbeat. */
  heartbeatInterval: number
  heartbeatMessage: string | object
  onOpen?: () => void
  /** JSON comes parsed, any other text as it is, a binary frame as its bytes. */
  onMessage?: (data: unknown) => void
  onError?: (error: unknown) => void
  onClose?: (event: CloseEvent) => void
  /** A reconnect is planned; `attempt` counts from 1. */
  onReconnect?: (attempt: number) => void
  onReconnectFailed?: () => void
}

const NORMAL_CLOSE = 1000
export const textOf = (data: string | object) => (typeof data === 'string' ? data : JSON.stringify(data))

function parsed(data: string | ArrayBuffer): unknown {
  if (typeof data !== 'string') return data
  try {
    return JSON.parse(data)
  } catch {
    return data
  }
}

/** A socket that keeps texts until it is open and comes back after a failure. */
export class SocketClient {
  private socket: PhoneSocket | undefined
  private readyStateValue: number = WebSocketState.CLOSED
  /** Number of the latest connection: events of earlier ones are ignored. */
  private connectionId = 0
  private failedConnection = 0
  private reconnectAttempts = 0
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private heartbeatTimer: ReturnType<typeof setInterval> | undefined
  protected isManuallyClosed = false
  private readonly messageQueue: string[] = []

  constructor(private readonly options: SocketOptions) {}

  get readyState() {
    return this.readyStateValue
  }
  get isConnected() {
    return this.readyStateValue === WebSocketState.OPEN
  }
  get reconnectCount() {
    return this.reconnectAttempts
  }

  connect() {
    if (this.readyStateValue === WebSocketState.CONNECTING) return console.warn(`${this.options.name} is already connecting`)
    if (this.isConnected) return console.warn(`${this.options.name} is already connected`)
    this.cancelReconnect()
    this.reconnectAttempts = 0
    this.openConnection()
  }

  /** Sends now, or as soon as the socket is open. */
  send(data: string | object) {
    const text = textOf(data)
    if (this.socket && this.isConnected) {
      this.socket.send(text).catch((error: unknown) => {
        console.error(`${this.options.name} send fail:`, error)
        this.messageQueue.push(text)
      })
      return
    }
    this.messageQueue.push(text)
    if (this.readyStateValue !== WebSocketState.CONNECTING && !this.isRetrying()) this.connect()
  }

  /** Closes for good: only the caller connects again. */
  close(code = NORMAL_CLOSE, reason = '') {
    this.isManuallyClosed = true
    try {
      this.socket?.close(code, reason)
    } catch {
      // It was closed already.
    }
    this.readyStateValue = WebSocketState.CLOSED
    this.stopHeartbeat()
    this.cancelReconnect()
  }

  /** While it is, `send` only keeps its text and starts no connection. */
  isRetrying() {
    return !!this.reconnectTimer
  }

  protected mayRetry() {
    return !this.isManuallyClosed
  }

  /** Sends past the queue. False when the frame did not leave. */
  protected async hand(frame: string | ArrayBuffer) {
    if (!this.socket || !this.isConnected) return false
    try {
      await this.socket.send(frame)
      return true
    } catch (error) {
      console.error(`${this.options.name} send fail:`, error)
      return false
    }
  }

  private openConnection() {
    const id = ++this.connectionId
    const current = (handle: () => void) => () => {
      if (id === this.connectionId) handle()
    }
    this.isManuallyClosed = false
    this.readyStateValue = WebSocketState.CONNECTING
    const { url, protocols = [] } = this.options
    try {
      this.socket = connectSocket(url, [protocols].flat(), {
        open: current(() => {
          // Closed while it was connecting.
          if (this.isManuallyClosed) return this.close()
          this.readyStateValue = WebSocketState.OPEN
          this.reconnectAttempts = 0
          this.startHeartbeat()
          void this.flushMessageQueue()
          this.options.onOpen?.()
        }),
        message: (data) => current(() => this.options.onMessage?.(parsed(data)))(),
        error: (error) =>
          current(() => {
            const refused = this.readyStateValue === WebSocketState.CONNECTING
            this.fail(refused ? new Error(`Connect failed: ${error.errMsg}`) : error)
          })(),
        close: ({ code, reason }) =>
          current(() => {
            this.readyStateValue = WebSocketState.CLOSED
            this.stopHeartbeat()
            const wasClean = code === NORMAL_CLOSE
            this.options.onClose?.(new CloseEvent('close', { code, reason, wasClean }))
            if (!wasClean) this.handleDisconnect()
          })(),
      })
    } catch (error) {
      this.fail(error)
    }
  }

  private fail(error: unknown) {
    this.readyStateValue = WebSocketState.CLOSED
    this.options.onError?.(error)
    this.handleDisconnect()
  }

  /** A failed connection may tell so several times: the first counts. */
  private handleDisconnect() {
    if (!this.mayRetry() || this.reconnectTimer || this.failedConnection === this.connectionId) return
    this.failedConnection = this.connectionId
    if (this.reconnectAttempts >= this.options.maxReconnectAttempts) return this.options.onReconnectFailed?.()
    this.reconnectAttempts++
    this.reconnectTimer = setTimeout(() => {
      this.reconnectTimer = undefined
      this.openConnection()
    }, this.options.reconnectInterval)
    this.options.onReconnect?.(this.reconnectAttempts)
  }

  private cancelReconnect() {
    clearTimeout(this.reconnectTimer)
    this.reconnectTimer = undefined
  }

  private startHeartbeat() {
    this.stopHeartbeat()
    const { heartbeatInterval, heartbeatMessage } = this.options
    if (!(heartbeatInterval > 0)) return
    this.heartbeatTimer = setInterval(() => this.isConnected && this.send(heartbeatMessage), heartbeatInterval)
  }

  private stopHeartbeat() {
    clearInterval(this.heartbeatTimer)
    this.heartbeatTimer = undefined
  }

  /** What can't be sent even now stays in front, in its order, for the next connection. */
  private async flushMessageQueue() {
    const { socket } = this
    if (!socket) return
    const texts = this.messageQueue.splice(0).filter(Boolean)
    const sent = await Promise.allSettled(texts.map((text) => socket.send(text)))
    this.messageQueue.unshift(...texts.filter((_, index) => sent[index]!.status === 'rejected'))
  }
}
