import { httpGet, httpPost } from '@/http/http'
import type { Paged } from './paged'
import type { Id, PageQuery } from './records'
import type { MistakeOrder, WordMistakes } from './wordGroupRecord'

export interface BattleHome {
  /** The learner's last season, and the one that runs. */
  seasonId: number
  seasonIdNow: number
}

export interface BattleSubmit {
  /** 1 quick match, 2 invitation. */
  type: 1 | 2
  roomNo: string
  userId1: Id
  player1Type: 1
  answers1: unknown[]
  userId2: Id
  player2Type: number
  answers2: unknown[]
}

type Room = { roomNo: string }

/** Sets up the day's battle data. */
export const initPkDailyDate = () => httpGet<unknown>('/pk/initPkDailyDate')
export const getUserPkHomepageData = () => httpGet<BattleHome>('/pk/getUserPkHomepageData')
export const settleRank = (seasonId: Id) => httpPost<unknown>(`/pk/settleRank?seasonId=${seasonId}`)
export const getPkUserRecord = (data: { seasonId: Id }) => httpGet<{ pkSeasonUserVO: unknown }>('/pk/getPkUserRecord', data)
export const getDailyRank = (data: { type: number }) => httpGet<{ selfRank: unknown; rankList: unknown[] }>('/pk/getDailyRank', data)

export const createRoomQuestion = (data: { bookId?: Id; model: number; gradeId: number }) => httpPost<Room>('/pk/createRoomQuestion', data)
export const joinRoom = (data: Room) => httpGet<unknown>('/pk/joinRoom', data)
/** Without `roomNo` in the answer there is no such room. */
export const getRoomBattleDetail = (data: Room) => httpGet<Partial<Room>>('/pk/getRoomBattleDetail', data)
export const cleanRoom = (data: Room) => httpGet<unknown>('/pk/cleanRoom', data)
export const submitPk = (data: BattleSubmit) => httpPost<unknown>('/pk/submit', data)

export const getPkUserWordMistake = (data: { type: MistakeOrder; bookId: Id } & PageQuery) =>
  httpGet<Paged<WordMistakes>>('/pk/getPkUserWordMistake', data)

/** The ids of the words now mastered. */
export const clearPkUserWordMistake = (data: Id[]) => httpPost<unknown>('/pk/clearPkUserWordMistake', data)
