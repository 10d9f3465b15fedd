import type { Id } from './records'

/* Messages between the app and the battle server. The types of players and questions are in `store/pkMatch.ts`. */

export const PkMessageCode = {
  MATCH: 3000,
  CANCEL_MATCH: 3001,
  WAITING_PLAYERS: 3002,
  MATCHED: 3003,
  ANSWER: 3006,
  LEAVE_DESERTED: 3007,
  LEAVE_QUICK: 3008,
  FINISHED: 3009,
  AWAY: 3010,
  BACK: 3011,
  ENTER_ROOM: 3012,
  ROOM_JOINED: 3013,
  LEAVE_ROOM: 3015,
  JOIN_ROOM: 3016,
} as const
export type PkMessageCode = (typeof PkMessageCode)[keyof typeof PkMessageCode]

/** Keeps the connection open. Unlike in all other messages, `code` and `command` are text. */
export const HEARTBEAT = { code: '999', command: '999', msg: '保持连接' }

/** A player's answer, as the server passes it on to the opponent. */
export interface PkProgress {
  wordId: number
  /** The player's total score so far. */
  score: number
  /** The points for this answer. */
  addScore: number
}

export interface PkScoreData extends PkProgress {
  /** Right answers in a row. */
  combo: number
  /** Counted from 1. */
  questionNo: number
}

export interface PkClientMessage {
  code: PkMessageCode
  /** The battle mode; a text where it comes straight from a page's parameters. */
  mode?: Id
  bookId?: number
  userId?: number
  /** The opponent; 0 while there is none. */
  toId?: number
  toRole?: 'user'
  gradeId: number
  roomNo?: string
  /** When a player leaves: 1 if they lose the entry fee. */
  deduct?: 0 | 1
  /** 1 quick battle, 2 among classmates. */
  type?: 1 | 2
  data?: PkScoreData
}

export interface PkServerMessage {
  command?: PkMessageCode
  data?: unknown
}
