/**
 * Wraps a browser `WebSocket` so that its events reach plain callbacks. Connecting may take a
 * minute at most, and a failed attempt ends with `error` and then `close`.
 */
interface SocketHandlers {
  open?: () => void
  /** Text frames arrive as strings, binary ones as `ArrayBuffer`. */
  message?: (data: string | ArrayBuffer) => void
  error?: (error: { errMsg: string }) => void
  close?: (event: { code: number; reason: string }) => void
}

export interface PhoneSocket {
  /** Rejects if the socket isn't open. */
  send: (data: string | ArrayBuffer) => Promise<void>
  close: (code?: number, reason?: string) => void
}

const CONNECT_TIMEOUT = 60000

export const socketsSupported = () => typeof WebSocket === 'function'

export function connectSocket(url: string, protocols: string[], on: SocketHandlers): PhoneSocket {
  const socket = new WebSocket(url, protocols)
  socket.binaryType = 'arraybuffer'
  // This also emits `error`, as the socket isn't open yet.
  const connectTimer = setTimeout(() => socket.close(), CONNECT_TIMEOUT)
  socket.onopen = () => {
    clearTimeout(connectTimer)
    on.open?.()
  }
  socket.onmessage = (event: MessageEvent<string | ArrayBuffer>) => on.message?.(event.data)
  // The browser's event gives no reason, so the address is all there is to report.
  socket.onerror = () => on.error?.({ errMsg: `socket "${url}" failed` })
  socket.onclose = ({ code, reason }) => {
    clearTimeout(connectTimer)
    on.close?.({ code, reason })
  }
  return {
    // Being async turns the throw into a rejection. Resolving means that the data is queued, not
    // that it has arrived.
    async send(data) {
      if (socket.readyState !== WebSocket.OPEN) throw new Error('socket is not open')
      socket.send(data)
    },
    // Browsers throw if `code` is neither 1000 nor within 3000 to 4999.
    close: (code = 1000, reason = '') => socket.close(code, reason),
  }
}
