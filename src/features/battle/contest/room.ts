import { reactive, readonly } from 'vue'
import { createRoomQuestion, joinRoom } from '@/api/pk'
import { PkMessageCode, type PkClientMessage } from '@/api/pkSocket'
import { isAuthErrorCode, ResultEnum } from '@/http/messages'
import type { Page } from '@/phone/pages'
import type { Reply } from '@/phone/request'
import { toast } from '@/phone/screen'
import { findCurrentBook } from '@/shared/study/currentBook'
import { usePkStore } from '@/store/pk'
import { learner, learnersSocket, ownerFrame, roomFrame } from '../socket/protocol'

const ROOM_SECONDS = 90
/** Time to read why a room can't be joined. */
const BEFORE_LEAVING = 1000

interface RoomListener {
  message: (frame: unknown) => void
  /** The connection is there, or it broke. */
  connection: (isThere: boolean) => void
  /** There is no more use in waiting here. */
  failed: () => void
}

function isLoginExpired(failure: unknown) {
  const { statusCode, data } = (failure ?? {}) as Partial<Reply>
  return statusCode === ResultEnum.Unauthorized || isAuthErrorCode((data as { code?: unknown } | undefined)?.code)
}

/** The invite room before its battle: its owner creates it and waits, a guest comes with its number. */
export function enterRoom(page: Page<{ model?: string; roomNo?: string }>, on: RoomListener) {
  const store = usePkStore()
  const { model = '', roomNo: invitedTo = '' } = page.query
  const mode = Number(model)
  const state = reactive({ roomNo: invitedTo, isJoiningRoom: !!invitedTo, roomWaitTime: ROOM_SECONDS })
  /** Whether the back-end has let the guest in. */
  const admitted = invitedTo ? goJoinRoom() : undefined

  function connect(greeting: () => PkClientMessage[]) {
    let hasGreeted = false
    const greet = () => {
      hasGreeted = true
      for (const frame of greeting()) socket.sendMessage(frame)
    }
    const socket = learnersSocket({
      onOpen: greet,
      // When the very first try fails, it is a retry that opens first.
      onReconnectSuccess: () => hasGreeted || greet(),
      onMessage: on.message,
      onConnection: on.connection,
    })
    store.setPkWebSocket(socket)
    socket.connect()
  }

  function createRoom() {
    const { bookId, gradeId } = learner()
    createRoomQuestion({ bookId, model, gradeId }).then(
      (room) => (state.roomNo = room?.roomNo ?? ''),
      // Without a number nobody can be invited, and the room runs out.
      () => {},
    )
  }

  /** A page that lies below another waits its turn: the socket in the store may be the other's by now. */
  function fail() {
    if (page.onTop.value) on.failed()
    else page.onShow(on.failed)
  }

  /** The owner goes online with the first invitation. */
  function shareBtn() {
    if (!store.pkWs) connect(() => [ownerFrame(mode, state.roomNo)])
  }

  async function goJoinRoom() {
    try {
      await joinRoom({ roomNo: state.roomNo })
      return true
    } catch (failure) {
      if (!isLoginExpired(failure)) page.after(BEFORE_LEAVING, fail)
      else if (page.alive) {
        // Signing in leads to this room on a new page; whoever comes back to this one has nothing to wait for.
        store.closeHeldSocket()
        page.onShow(fail)
      }
      return false
    }
  }

  function connectAsGuest() {
    if (!learner().userId) return
    store.closeHeldSocket()
    const room = { mode, toId: 0, roomNo: state.roomNo }
    connect(() => [roomFrame(PkMessageCode.ENTER_ROOM, room), roomFrame(PkMessageCode.JOIN_ROOM, room)])
  }

  /** After the room was left for being away too long. An owner who has invited nobody yet was never in it. */
  function enterAgain() {
    if (!store.pkWs) return
    store.closeHeldSocket()
    if (invitedTo) connectAsGuest()
    else shareBtn()
  }

  /** The room was closed before its battle: a guest need not wait it out. */
  async function dissolved() {
    if (!(await admitted) || !page.alive) return
    toast('房间已解散')
    page.after(BEFORE_LEAVING, fail)
  }

  const enter = () => page.alive && (invitedTo ? connectAsGuest() : createRoom())
  // Whoever was invited may be new on this phone. The room does not wait for somebody whose book can't be told.
  page.onReady(() => (learner().bookId ? enter() : findCurrentBook().then(enter, enter)))

  // Only the owner sees this clock, but it ends a guest's wait as well.
  const roomWaitTimer = page.every(1000, () => {
    if (--state.roomWaitTime) return
    clearInterval(roomWaitTimer)
    fail()
  })

  return { state: readonly(state), shareBtn, enterAgain, dissolved, guestJoins: () => void (state.isJoiningRoom = true) }
}
