import { connectSocket, type PhoneSocket } from '@/phone/socket'

export const WebSocketState = { CONNECTING: 0, OPEN: 1, CLOSING: 2, CLOSED: 3 } as const

export interface SocketOptions {
  /** The name that log lines begin with. */
  name: string
  url: string
  protocols?: string | string[]
  /** Milliseconds before each attempt to reconnect. */
  reconnectInterval: number
  maxReconnectAttempts: number
  /** Milliseconds. 0: no heartbeat. */
  heartbeatInterval: number
  heartbeatMessage: string | object
  onOpen?: () => void
  /** Receives JSON parsed, other text unchanged, and a binary frame as an ArrayBuffer. */
  onMessage?: (data: unknown) => void
  onError?: (error: unknown) => void
  onClose?: (event: CloseEvent) => void
  /** Called when an attempt to reconnect is scheduled. `attempt` counts from 1. */
  onReconnect?: (attempt: number) => void
  onReconnectFailed?: () => void
}

const NORMAL_CLOSE = 1000
export const textOf = (data: string | object) => (typeof data === 'string' ? data : JSON.stringify(data))

function parseFrame(data: string | ArrayBuffer): unknown {
  if (typeof data !== 'string') return data
  try {
    return JSON.parse(data)
  } catch {
    return data
  }
}

/** A WebSocket client that queues texts until it is connected, and reconnects after a failure. */
export class SocketClient {
  private socket: PhoneSocket | undefined
  private readyStateValue: number = WebSocketState.CLOSED
  /** The number of the latest connection. Events of earlier connections are ignored. */
  private connectionId = 0
  /** The latest connection whose failure was handled. */
  private failedConnectionId = 0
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

  /** Sends a text now, or queues it until the socket is open. Connects if necessary, also after `close`. */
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

  /** Closes the connection, without reconnecting. */
  close(code = NORMAL_CLOSE, reason = '') {
    this.isManuallyClosed = true
    try {
      this.socket?.close(code, reason)
    } catch {
      // The socket was already closed.
    }
    this.readyStateValue = WebSocketState.CLOSED
    this.stopHeartbeat()
    this.cancelReconnect()
  }

  /** While this is true, `send` queues its text and leaves it to the next attempt to connect. */
  isRetrying() {
    return !!this.reconnectTimer
  }

  protected canRetry() {
    return !this.isManuallyClosed
  }

  /** Sends a frame now or never: it is not queued. Resolves with whether it was sent. */
  protected async sendUnqueued(frame: string | ArrayBuffer) {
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
    const ifLatest = (handle: () => void) => () => {
      if (id === this.connectionId) handle()
    }
    this.isManuallyClosed = false
    this.readyStateValue = WebSocketState.CONNECTING
    const { url, protocols = [] } = this.options
    try {
      this.socket = connectSocket(url, [protocols].flat(), {
        open: ifLatest(() => {
          // `close` was called while the socket was connecting.
          if (this.isManuallyClosed) return this.close()
          this.readyStateValue = WebSocketState.OPEN
          this.reconnectAttempts = 0
          this.startHeartbeat()
          void this.flushMessageQueue()
          this.options.onOpen?.()
        }),
        message: (data) => ifLatest(() => this.options.onMessage?.(parseFrame(data)))(),
        error: (error) =>
          ifLatest(() => {
            const isRefused = this.readyStateValue === WebSocketState.CONNECTING
            this.fail(isRefused ? new Error(`Connect failed: ${error.errMsg}`) : error)
          })(),
        close: ({ code, reason }) =>
          ifLatest(() => {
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

  /** Schedules an attempt to reconnect. One failure can cause several events, of which only the first counts. */
  private handleDisconnect() {
    if (!this.canRetry() || this.reconnectTimer || this.failedConnectionId === this.connectionId) return
    this.failedConnectionId = this.connectionId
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

  /** Sends the queued texts. Those that fail return to the front of the queue, for the next connection. */
  private async flushMessageQueue() {
    const { socket } = this
    if (!socket) return
    const texts = this.messageQueue.splice(0).filter(Boolean)
    const sent = await Promise.allSettled(texts.map((text) => socket.send(text)))
    this.messageQueue.unshift(...texts.filter((_, index) => sent[index]!.status === 'rejected'))
  }
}
