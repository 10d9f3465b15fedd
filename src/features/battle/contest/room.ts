import { reactive, readonly } from 'vue'
import { createRoomQuestion, joinRoom } from '@/api/pk'
import { PkMessageCode, type PkClientMessage } from '@/api/pkSocket'
import { isAuthErrorCode, ResultEnum } from '@/http/messages'
import type { Page } from '@/phone/pages'
import type { Reply } from '@/phone/request'
import { toast } from '@/phone/screen'
import { findCurrentBook } from '@/shared/study/currentBook'
import { usePkStore } from '@/store/pk'
import { getLearner, ownerFrame, replacePkWebSocket, roomFrame } from '../socket/protocol'

const MAX_WAIT_SECONDS = 90
/** Time to read the toast that says why the room can't be used. */
const LEAVE_DELAY = 1000

interface RoomListener {
  message: (frame: unknown) => void
  /** Called when the connection opens and when it breaks. */
  connection: (isConnected: boolean) => void
  /** No battle will start in this room: the guest could not join, or the room was closed or has expired. */
  failed: () => void
}

function isLoginExpired(failure: unknown) {
  const { statusCode, data } = (failure ?? {}) as Partial<Reply>
  return statusCode === ResultEnum.Unauthorized || isAuthErrorCode((data as { code?: unknown } | undefined)?.code)
}

/** Runs an invite room until its battle starts. The owner creates the room and invites a classmate, who joins it by its number. */
export function enterRoom(page: Page<{ model?: string; roomNo?: string }>, on: RoomListener) {
  const store = usePkStore()
  const { model = '', roomNo: joinedRoomNo = '' } = page.query
  const mode = Number(model)
  const state = reactive({ roomNo: joinedRoomNo, isJoiningRoom: !!joinedRoomNo, roomWaitTime: MAX_WAIT_SECONDS })
  /** Resolves with whether the server has let the guest in. */
  const hasJoined = joinedRoomNo ? goJoinRoom() : undefined

  /** Connects, and sends the frames that enter the room. */
  function connect(createFrames: () => PkClientMessage[]) {
    let hasEntered = false
    const enter = () => {
      hasEntered = true
      for (const frame of createFrames()) socket.sendMessage(frame)
    }
    const socket = replacePkWebSocket({
      onOpen: enter,
      // Called after each reconnect. If the first attempt to connect has failed, `onOpen` was never called: the room has still to be entered.
      onReconnectSuccess: () => hasEntered || enter(),
      onMessage: on.message,
      onConnection: on.connection,
    })
    store.setPkWebSocket(socket)
    socket.connect()
  }

  function createRoom() {
    const { bookId, gradeId } = getLearner()
    createRoomQuestion({ bookId, model, gradeId }).then(
      (room) => (state.roomNo = room?.roomNo ?? ''),
      // If this fails, the page shows no invite button, and closes after `MAX_WAIT_SECONDS`.
      () => {},
    )
  }

  /**
   * Calls `on.failed`, which closes the connection in the store. While another page covers this one, that connection may belong to a
   * battle there. Then this waits until the learner returns.
   */
  function fail() {
    if (page.onTop.value) on.failed()
    else page.onShow(on.failed)
  }

  /** Connects the owner, who taps the invite button for the first time. The page itself shares the invitation. */
  function shareBtn() {
    if (!store.pkWs) connect(() => [ownerFrame(mode, state.roomNo)])
  }

  async function goJoinRoom() {
    try {
      await joinRoom({ roomNo: state.roomNo })
      return true
    } catch (failure) {
      if (!isLoginExpired(failure)) page.after(LEAVE_DELAY, fail)
      else if (page.alive) {
        // After the sign-in, this room opens on a new page. This page closes if the learner returns to it.
        store.closePkWebSocket()
        page.onShow(fail)
      }
      return false
    }
  }

  function connectAsGuest() {
    if (!getLearner().userId) return
    store.closePkWebSocket()
    const room = { mode, toId: 0, roomNo: state.roomNo }
    connect(() => [roomFrame(PkMessageCode.ENTER_ROOM, room), roomFrame(PkMessageCode.JOIN_ROOM, room)])
  }

  /** Connects to the room again. An owner who has not invited anybody yet was never connected. */
  function reenter() {
    if (!store.pkWs) return
    store.closePkWebSocket()
    if (joinedRoomNo) connectAsGuest()
    else shareBtn()
  }

  /** Sends a guest home when the owner has closed the room. */
  async function handleDissolved() {
    if (!(await hasJoined) || !page.alive) return
    toast('房间已解散')
    page.after(LEAVE_DELAY, fail)
  }

  const start = () => page.alive && (joinedRoomNo ? connectAsGuest() : createRoom())
  // On a new phone the current book is not stored yet. If the server can't name it either, the room opens without a book.
  page.onReady(() => (getLearner().bookId ? start() : findCurrentBook().then(start, start)))

  // The page shows this clock only to the owner, but it also ends a guest's wait.
  const roomWaitTimer = page.every(1000, () => {
    if (--state.roomWaitTime) return
    clearInterval(roomWaitTimer)
    fail()
  })

  return { state: readonly(state), shareBtn, reenter, handleDissolved, markJoining: () => void (state.isJoiningRoom = true) }
}
