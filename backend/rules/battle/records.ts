import { addSharedFields, addParentFields, state, type Parent } from '../../state'
import { sum } from '../sum'

/* What is kept of battles. Ranks, seasons and rankings are all worked out from these records. */

export const QUICK = 1
export const CLASSMATES = 2

/** A child or a robot, as the other side sees them. */
export interface Contestant {
  id: number
  name: string
  imagePath: string
  sort: number
}

export interface Seat extends Contestant {
  /** The coins paid to play. */
  stake: number
  /** The battle was called off through no fault of this player: it cost them nothing. */
  excused?: boolean
  /** Once the battle is finished: the points of each question, and what they brought. */
  points: number[]
  coins: number
  exp: number
}

export interface Battle {
  roomNo: string
  type: typeof QUICK | typeof CLASSMATES
  stage: 'running' | 'finished' | 'calledOff'
  /** When it began, "YYYY-MM-DD HH:mm:ss". */
  time: string
  wordIds: number[]
  seats: [Seat, Seat]
}

interface Battles {
  battles: Record<string, Battle>
}

interface Fighter {
  /** The rooms of the parent's battles, oldest first. */
  battleRooms: string[]
}

declare module '../../state' {
  interface State extends Battles {}
  interface Parent extends Fighter {}
}

addSharedFields<Battles>(() => ({ battles: {} }))
addParentFields<Fighter>(() => ({ battleRooms: [] }))

export const battleIn = (roomNo = '') => (Object.hasOwn(state.battles, roomNo) ? state.battles[roomNo] : undefined)
export const battlesOf = (parent: Parent) => parent.battleRooms.map((roomNo) => state.battles[roomNo]!)
export const finishedBattlesOf = (parent: Parent) => battlesOf(parent).filter(({ stage }) => stage === 'finished')

export const isQuick = ({ type }: Battle) => type === QUICK
export const dayOf = ({ time }: Battle) => time.slice(0, 'YYYY-MM-DD'.length)
export const seatOf = ({ seats }: Battle, { id }: Parent) => seats.find((seat) => seat.id === id)!

export const scoreOf = ({ points }: Seat) => sum(points)

/** Null for a draw. */
export function winnerOf({ seats: [first, second] }: Battle) {
  if (scoreOf(first) === scoreOf(second)) return null
  return scoreOf(first) > scoreOf(second) ? first.id : second.id
}
