interface SocketHandlers {
  open?: () => void
  /** A text frame as text, a binary one as bytes. */
  message?: (data: string | ArrayBuffer) => void
  error?: (error: { errMsg: string }) => void
  close?: (event: { code: number; reason: string }) => void
}

export interface PhoneSocket {
  /** Rejects when the frame could not be handed over. An empty binary frame is sent as such. */
  send: (data: string | ArrayBuffer) => Promise<void>
  close: (code?: number, reason?: string) => void
}

const TIMEOUT = 60000

export const socketsSupported = () => typeof WebSocket === 'function'

/** Opens one connection. Its events reach these handlers alone. */
export function connectSocket(url: string, protocols: string[], on: SocketHandlers): PhoneSocket {
  const socket = new WebSocket(url, protocols)
  socket.binaryType = 'arraybuffer'
  // Closing a socket that is not open yet is an error, too.
  const unanswered = setTimeout(() => socket.close(), TIMEOUT)
  socket.onopen = () => {
    clearTimeout(unanswered)
    on.open?.()
  }
  socket.onmessage = (event: MessageEvent<string | ArrayBuffer>) => on.message?.(event.data)
  socket.onerror = () => on.error?.({ errMsg: `socket "${url}" failed` })
  socket.onclose = ({ code, reason }) => {
    clearTimeout(unanswered)
    on.close?.({ code, reason })
  }
  return {
    async send(data) {
      if (socket.readyState !== WebSocket.OPEN) throw new Error('socket is not open')
      socket.send(data)
    },
    close: (code = 1000, reason = '') => socket.close(code, reason),
  }
}
