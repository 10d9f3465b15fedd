import { httpGet, httpPost } from '@/http/http'
import { errand } from './errand'
import type { Id, Paged, PageQuery } from './records'
import type { MistakeOrder, WordMistakes } from './wordGroupRecord'

/* The word battle. A `sort` is one of its ranks, from 1, the lowest, to 7. */

export interface PkHomepageData {
  /** The season of the figures below. A past season stays here until the app has fetched its result with `settleRank`. */
  seasonId: number
  /** The current season. */
  seasonIdNow: number
  seasonName: string
  pkCount: number
  pkWinCount: number
  sort: number
  /** Number of free quick battles per day. */
  freeCount: number
  /** Number of free quick battles that are left today, not of those already used. */
  useCount: number
}

/** The learner's result in a past season. */
export interface PkSettlement {
  sortNow: number
  matchCount: number
  winCount: number
  exp: number
  /** Coins. */
  integralNum: number
  rankNameNew: string
}

export interface PkRankEntry {
  userId: number
  rankNum: number
  name: string
  imagePath: string
  sort: number
  /** The phone number, masked. */
  phoneHide: string
  totalScore: number
}

export interface PkDailyRank {
  /** Missing while the learner is not ranked. */
  selfRank?: PkRankEntry | null
  rankList: PkRankEntry[]
}

export interface PkSeasonUser {
  sort: number
  exp: number
  winCount: number
}

/** A rank, and the wins and experience that it asks for. */
export interface PkRankConfig {
  id: number
  sort: number
  minMatchCount: number
  minExp: number
}

export interface PkRoomRecord {
  id: Id
  player1Id: number
  player1Score: number
  player1Icon: string
  player2Id: number
  player2Score: number
  player2Icon: string
  /** Missing for a draw. */
  winnerId?: number | null
}

export interface PkUserRecord {
  pkSeasonUserVO: PkSeasonUser
  /** Lowest first. */
  pkRankConfigs: PkRankConfig[]
  pkRooms: PkRoomRecord[]
}

/** One player's answer to one question. The server expects different fields for the learner, another person and a robot. */
export interface PkAnswerRecord {
  wordId: number
  score: number
  wordName?: string
  addScore?: number
  isCorrect?: boolean
  answer?: string
  correctAnswer?: string
  /** Milliseconds from the start of the question on this phone. For the opponent: until their answer has arrived here. */
  costTime: number
  /** Counted from 1. */
  questionNo?: number
}

export interface PkSubmitRequest {
  /** 1 quick match, 2 invitation. */
  type: 1 | 2
  roomNo: string
  userId1: Id
  player1Type: 1
  answers1: PkAnswerRecord[]
  userId2: Id
  player2Type: number
  answers2: PkAnswerRecord[]
}

export interface PkBattlePlayer {
  userId: number
  playerName: string
  imagePath: string
  sort: number
  /** Coins and experience that the battle brought. */
  integral: number
  exp: number
}

export interface PkBattleDetail {
  roomNo: string
  player1: PkBattlePlayer
  player2: PkBattlePlayer
  player1TotalScore: number
  player2TotalScore: number
  /** Missing for a draw. */
  winnerId?: number | null
  questionRecordList: { wordName: string; wordParaphrase: string; player1Score: number; player2Score: number }[]
}

type Room = { roomNo: string }

/** Makes the server prepare the learner's battle data for today. */
export const initPkDailyDate = () => httpGet<unknown>('/pk/initPkDailyDate')
export const getUserPkHomepageData = () => httpGet<PkHomepageData>('/pk/getUserPkHomepageData')
export const settleRank = errand<{ seasonId: Id }, PkSettlement>('/pk/settleRank', { kind: 'other', inQuery: true })
export const getPkUserRecord = (data: { seasonId: Id }) => httpGet<PkUserRecord>('/pk/getPkUserRecord', data)
/** `type` 1: today, 2: yesterday. */
export const getDailyRank = (data: { type: 1 | 2 }) => httpGet<PkDailyRank>('/pk/getDailyRank', data)

/** `model` is the battle mode. */
export const createRoomQuestion = (data: { bookId?: Id; model: Id; gradeId: Id }) => httpPost<Room>('/pk/createRoomQuestion', data)
export const joinRoom = (data: Room) => httpGet<unknown>('/pk/joinRoom', data)
/** Returns the result of a battle. If there is no such room, the answer has no `roomNo`. */
export const getRoomBattleDetail = (data: Room) => httpGet<Partial<PkBattleDetail>>('/pk/getRoomBattleDetail', data)
export const cleanRoom = (data: Room) => httpGet<unknown>('/pk/cleanRoom', data)
export const submitPk = errand<PkSubmitRequest>('/pk/submit', { kind: 'work' })

export const getPkUserWordMistake = (data: { type: MistakeOrder; bookId: Id } & PageQuery) =>
  httpGet<Paged<WordMistakes>>('/pk/getPkUserWordMistake', data)

/** Removes words from the list of mistakes. The body contains their ids. */
export const clearPkUserWordMistake = errand<Id[]>('/pk/clearPkUserWordMistake', { kind: 'work' })
