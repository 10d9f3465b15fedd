import { PkMessageCode, type PkClientMessage, type PkServerMessage } from '@/api/pkSocket'
import { PK_WS_BASE_URL } from '@/http/hosts'
import { toast } from '@/phone/screen'
import { readCurrentBook } from '@/shared/study/currentBook'
import { useUserStore } from '@/store/user'
import { createPkWebSocket, type PkWebSocket, type PkWebSocketOptions } from './pkWebSocket'

const DEFAULT_GRADE = 1007

export const buildPkWsUrl = (userId?: number | string, bookId?: number | string) =>
  `${PK_WS_BASE_URL}?role=user&systemId=OKU&id=${encodeURIComponent(userId ?? '')}&bookId=${encodeURIComponent(bookId ?? '')}`

/** Who plays, and with which textbook. */
export function learner() {
  const { bookId, gradeId } = readCurrentBook()
  return { bookId, userId: useUserStore().userInfo.id, gradeId: (bookId && gradeId) || DEFAULT_GRADE }
}

/** The server knows one connection of a learner: the next ends the last, which may still have something to say. */
let latest: PkWebSocket | undefined

/** A client for the signed-in learner, not yet connected. */
export function learnersSocket(callbacks: Pick<PkWebSocketOptions, 'onOpen' | 'onReconnectSuccess' | 'onMessage' | 'onConnection'>) {
  const { userId, bookId } = learner()
  latest?.close()
  latest = createPkWebSocket({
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
  return latest
}

/** Hands the `data` of each frame to the handler of its command. */
export const byCommand = (handlers: Partial<Record<PkMessageCode, (data: unknown) => void>>) => (frame: unknown) => {
  const { command, data } = frame as PkServerMessage
  const handle = typeof command === 'number' && handlers[command]
  if (handle) handle(data)
  else console.log('Unknown message type:', frame)
}

/* What the app sends. The server is given the fields in just this order. */

type Mode = PkClientMessage['mode']

export function matchFrame(mode: Mode): PkClientMessage {
  const { bookId, gradeId } = learner()
  return { code: PkMessageCode.MATCH, mode, bookId, toId: 0, toRole: 'user', gradeId }
}

/** Gives up the search, or the match that it has found. Its mode is always 1. */
export const cancelFrame = (toId?: number, roomNo?: string): PkClientMessage =>
  toId
    ? { code: PkMessageCode.LEAVE_QUICK, mode: 1, ...learner(), toId, toRole: 'user', roomNo }
    : { code: PkMessageCode.CANCEL_MATCH, mode: 1, ...learner() }

export const ownerFrame = (mode: Mode, roomNo: string): PkClientMessage => ({ code: PkMessageCode.ENTER_ROOM, mode, ...learner(), roomNo })

/** Any frame that is addressed to the other player of a room. */
export function roomFrame(
  code: PkMessageCode,
  { mode, toId, roomNo }: { mode: Mode; toId: number; roomNo: string },
  rest: Pick<PkClientMessage, 'deduct' | 'type' | 'data'> = {},
): PkClientMessage {
  const { bookId, userId, gradeId } = learner()
  return { code, mode, bookId, userId, toId, toRole: 'user', gradeId, roomNo, ...rest }
}
