import { PkMessageCode as Code } from '@/api/pkSocket'
import type { PkMode } from '@/store/pkMatch'
import { Refusal } from '../refusal'
import { CLASSMATES, newRoomNo } from '../rules/battle/battles'
import type { Parent } from '../state'
import { LEAVING, startDuel, type Terms } from './duel'
import { lobbyOf } from './lobby'
import { playerOf, type Activity, type Player } from './players'
import { setQuestions } from './questions'

/* Invite rooms before their battle. A guest is admitted by a request, which proves who they are, and is present by the socket. */

/** The owner's page gives up after 90 seconds. */
const ROOM_LIFE = 100000

interface Room {
  terms: Terms
  owner: Player
  /** The owner has left, but may come back with another invitation. */
  closed: boolean
  admitted: Set<Player>
  present: Set<Player>
}

const rooms = new Map<string, Room>()

export function openRoom(parent: Parent, bookId: number, model: PkMode) {
  const roomNo = newRoomNo()
  const terms = { roomNo, type: CLASSMATES, model, questions: setQuestions([bookId], lobbyOf(parent.id).rules.questions) } satisfies Terms
  const room: Room = { terms, owner: playerOf(parent), closed: false, admitted: new Set(), present: new Set() }
  rooms.set(roomNo, room)
  setTimeout(() => remove(room), ROOM_LIFE).unref()
  return roomNo
}

function sendGuestsAway(room: Room) {
  for (const guest of room.present) {
    if (guest === room.owner) continue
    guest.tell(Code.LEAVE_ROOM)
    guest.turnTo()
  }
}

function remove(room: Room) {
  rooms.delete(room.terms.roomNo)
  sendGuestsAway(room)
}

function startWhenBothAreThere(room: Room) {
  const { owner, present, admitted } = room
  const guest = [...present].find((player) => admitted.has(player) && player.isOnline)
  if (!guest || !present.has(owner) || !owner.isOnline) return
  present.delete(guest)
  remove(room)
  for (const player of [owner, guest]) player.tell(Code.ROOM_JOINED)
  startDuel(room.terms, owner, guest)
}

export function admitToRoom(parent: Parent, roomNo = '') {
  const room = rooms.get(roomNo)
  if (!room || room.closed) throw new Refusal('房间不存在或已解散')
  if (room.owner.parent === parent) throw new Refusal('不能加入自己创建的房间')
  room.admitted.add(playerOf(parent))
  startWhenBothAreThere(room)
}

/** The owner ends the room; anybody else only gives up their own place in it. */
export function quitRoom(parent: Parent, roomNo = '') {
  const room = rooms.get(roomNo)
  if (room?.owner.parent === parent) remove(room)
  else room?.admitted.delete(playerOf(parent))
}

export function enterRoom(player: Player, roomNo = '') {
  // The app says so again with each new connection.
  if (player.activity?.roomNo === roomNo) return
  const room = rooms.get(roomNo)
  if (!room || (room.closed && player !== room.owner)) return player.tell(Code.LEAVE_ROOM)

  const waiting: Activity = {
    roomNo,
    resume: () => startWhenBothAreThere(room),
    hear: (_, { code }) => LEAVING.includes(code) && player.turnTo(),
    leave() {
      room.present.delete(player)
      if (player !== room.owner) return
      room.closed = true
      sendGuestsAway(room)
    },
  }
  player.turnTo(waiting)
  room.closed = false
  room.present.add(player)
  startWhenBothAreThere(room)
}
