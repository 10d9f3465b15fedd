import { PkMessageCode as Code } from '@/api/pkSocket'
import type { PkMode } from '@/store/pkMatch'
import { Refusal } from '../refusal'
import { INVITED, newRoomNo } from '../rules/battle/battles'
import type { Parent } from '../state'
import { LEAVE_CODES, runBattle, type BattleSetup } from './runBattle'
import { lobbyOf } from './lobby'
import { playerOf, type Activity, type Player } from './players'
import { createQuestions } from './questions'

/*
 * Rooms in which a learner waits for an invited classmate. The guest joins with an HTTP request and enters with the battle socket, in
 * either order. The battle starts when the owner has entered, and a guest has joined and entered.
 */

/** A little longer than the 90 seconds for which the app waits for a guest. */
const ROOM_LIFETIME = 100000

interface Room {
  setup: BattleSetup
  owner: Player
  /** The owner has left. The room opens again if they come back. */
  isClosed: boolean
  /** Guests who have sent the HTTP request. */
  joined: Set<Player>
  /** Players who have entered with the battle socket: the owner, and guests, even if their HTTP request has not arrived yet. */
  entered: Set<Player>
}

const rooms = new Map<string, Room>()

export function openRoom(parent: Parent, bookId: number, model: PkMode) {
  const roomNo = newRoomNo()
  const setup = {
    roomNo,
    type: INVITED,
    model,
    questions: createQuestions([bookId], lobbyOf(parent.id).rules.questions),
  } satisfies BattleSetup
  const room: Room = { setup, owner: playerOf(parent), isClosed: false, joined: new Set(), entered: new Set() }
  rooms.set(roomNo, room)
  setTimeout(() => removeRoom(room), ROOM_LIFETIME).unref()
  return roomNo
}

function dismissGuests(room: Room) {
  for (const guest of room.entered) {
    if (guest === room.owner) continue
    guest.send(Code.LEAVE_ROOM)
    guest.switchTo()
  }
}

function removeRoom(room: Room) {
  rooms.delete(room.setup.roomNo)
  dismissGuests(room)
}

function startBattleIfComplete(room: Room) {
  const { owner, entered, joined } = room
  const guest = [...entered].find((player) => joined.has(player) && player.isOnline)
  if (!guest || !entered.has(owner) || !owner.isOnline) return
  // `removeRoom` dismisses the guests who have entered. This one stays.
  entered.delete(guest)
  removeRoom(room)
  for (const player of [owner, guest]) player.send(Code.ROOM_JOINED)
  runBattle(room.setup, owner, guest)
}

export function joinRoom(parent: Parent, roomNo = '') {
  const room = rooms.get(roomNo)
  if (!room || room.isClosed) throw new Refusal('房间不存在或已解散')
  if (room.owner.parent === parent) throw new Refusal('不能加入自己创建的房间')
  room.joined.add(playerOf(parent))
  startBattleIfComplete(room)
}

/** Removes the room if the parent is its owner. A guest only leaves it. */
export function quitRoom(parent: Parent, roomNo = '') {
  const room = rooms.get(roomNo)
  if (room?.owner.parent === parent) removeRoom(room)
  else room?.joined.delete(playerOf(parent))
}

export function enterRoom(player: Player, roomNo = '') {
  // The player has already entered: the app asks again whenever it reconnects.
  if (player.activity?.roomNo === roomNo) return
  const room = rooms.get(roomNo)
  if (!room || (room.isClosed && player !== room.owner)) return player.send(Code.LEAVE_ROOM)

  const waiting: Activity = {
    roomNo,
    onReconnect: () => startBattleIfComplete(room),
    onMessage: (_, { code }) => LEAVE_CODES.includes(code) && player.switchTo(),
    onLeave() {
      room.entered.delete(player)
      if (player !== room.owner) return
      room.isClosed = true
      dismissGuests(room)
    },
  }
  player.switchTo(waiting)
  room.isClosed = false
  room.entered.add(player)
  startBattleIfComplete(room)
}
