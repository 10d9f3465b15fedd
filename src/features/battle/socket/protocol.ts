import { PkMessageCode, type PkClientMessage, type PkServerMessage } from '@/api/pkSocket'
import { PK_WS_BASE_URL } from '@/http/hosts'
import { toast } from '@/phone/screen'
import { readCurrentBook } from '@/shared/study/currentBook'
import { useUserStore } from '@/store/user'
import { createPkWebSocket, type PkWebSocket, type PkWebSocketOptions } from './pkWebSocket'

const DEFAULT_GRADE = 1007

export const buildPkWsUrl = (userId?: number | string, bookId?: number | string) =>
  `${PK_WS_BASE_URL}?role=user&systemId=OKU&id=${encodeURIComponent(userId ?? '')}&bookId=${encodeURIComponent(bookId ?? '')}`

/** Returns the signed-in learner, their textbook and its grade, as most frames carry them. */
export function getLearner() {
  const { bookId, gradeId } = readCurrentBook()
  return { bookId, userId: useUserStore().userInfo.id, gradeId: (bookId && gradeId) || DEFAULT_GRADE }
}

let currentSocket: PkWebSocket | undefined

/**
 * Closes the learner's previous connection and returns a client for the next one, which the caller connects. The server accepts only
 * one connection per learner.
 */
export function replacePkWebSocket(callbacks: Pick<PkWebSocketOptions, 'onOpen' | 'onReconnectSuccess' | 'onMessage' | 'onConnection'>) {
  const { userId, bookId } = getLearner()
  currentSocket?.close()
  currentSocket = createPkWebSocket({
    url: buildPkWsUrl(userId, bookId),
    onOpen() {
      console.log('PK WebSocket connected')
      callbacks.onOpen?.()
    },
    onReconnectSuccess() {
      console.log('PK WebSocket reconnected')
      callbacks.onReconnectSuccess?.()
    },
    onClose: (code, reason) => console.log('PK WebSocket closed:', code, reason),
    onMessage: callbacks.onMessage,
    onConnection: callbacks.onConnection,
    onError: (error) => console.error('PK WebSocket error:', error),
    onReconnect: (attempt) => console.log('PK WebSocket reconnecting, attempt:', attempt),
    onReconnectFailed() {
      console.error('PK WebSocket reconnect failed')
      toast('网络连接失败')
    },
  })
  return currentSocket
}

/** Returns a function that takes a frame of the server and calls the handler for its command with the frame's `data`. */
export const createFrameHandler = (handlers: Partial<Record<PkMessageCode, (data: unknown) => void>>) => (frame: unknown) => {
  const { command, data } = frame as PkServerMessage
  const handle = typeof command === 'number' && handlers[command]
  if (handle) handle(data)
  else console.log('Unknown message type:', frame)
}

/* The frames that the app sends. The order of their fields is fixed. */

type Mode = PkClientMessage['mode']

export function matchFrame(mode: Mode): PkClientMessage {
  const { bookId, gradeId } = getLearner()
  return { code: PkMessageCode.MATCH, mode, bookId, toId: 0, toRole: 'user', gradeId }
}

/**
 * Cancels the search for an opponent or, with `toId` and `roomNo`, the match that was found. The server expects `mode: 1` here, also if
 * the learner has chosen mode 2.
 */
export const cancelFrame = (toId?: number, roomNo?: string): PkClientMessage =>
  toId
    ? { code: PkMessageCode.LEAVE_QUICK, mode: 1, ...getLearner(), toId, toRole: 'user', roomNo }
    : { code: PkMessageCode.CANCEL_MATCH, mode: 1, ...getLearner() }

/** Opens the invite room for its owner. */
export const ownerFrame = (mode: Mode, roomNo: string): PkClientMessage => ({
  code: PkMessageCode.ENTER_ROOM,
  mode,
  ...getLearner(),
  roomNo,
})

/** Any frame that concerns both players of a room. `toId` is the id of the other player, or 0 while there is none. */
export function roomFrame(
  code: PkMessageCode,
  { mode, toId, roomNo }: { mode: Mode; toId: number; roomNo: string },
  rest: Pick<PkClientMessage, 'deduct' | 'type' | 'data'> = {},
): PkClientMessage {
  const { bookId, userId, gradeId } = getLearner()
  return { code, mode, bookId, userId, toId, toRole: 'user', gradeId, roomNo, ...rest }
}
