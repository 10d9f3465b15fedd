import { addParentFields, addSharedFields, state, type Parent } from '../../state'
import { sum } from '../sum'

/* The stored battles. Ranks, seasons and rankings are computed from them. */

/** The `type` of a battle against an opponent whom the server finds. */
export const QUICK = 1
/** The `type` of a battle against an invited opponent. */
export const INVITED = 2

/** What a player sees of the opponent, who may be a robot. */
export interface Contestant {
  id: number
  name: string
  imagePath: string
  /** The rank, from 1, the lowest, to 7. */
  sort: number
}

/** A player in a battle. */
export interface Seat extends Contestant {
  /** Coins paid at the start. */
  stake: number
  /** The battle was called off, but not by this player, so it costs neither coins nor one of the day's free battles. */
  excused?: boolean
  /** The points of each question. Empty until the battle is finished. */
  points: number[]
  /** The rewards, `coins` and `exp`, are 0 until the battle is finished. */
  coins: number
  exp: number
}

export interface Battle {
  roomNo: string
  type: typeof QUICK | typeof INVITED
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
  /** The room numbers of the parent's battles, oldest first. */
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

/** Returns the winner's id, or null for a draw. */
export function winnerOf({ seats: [first, second] }: Battle) {
  if (scoreOf(first) === scoreOf(second)) return null
  return scoreOf(first) > scoreOf(second) ? first.id : second.id
}
