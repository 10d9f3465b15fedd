import { httpGet, httpPost, type HttpOptions } from '@/http/http'
import type { Id } from './records'
import { getCachedUserId } from './student'

export interface TodayStudyStats {
  /** Minutes. */
  useTime: number
  wordNew: number
  syncNum: number
  wordReview: number
  /** Number of learned words in the current book. Added by the home page, not by the server. */
  reviewCount?: number
}

export interface BookStudyStats {
  /** Number of words in the book, and of those already learned. */
  wordCount: number
  reviewCount: number
}

export interface CheckinCalendarMonth {
  /** Local days, "YYYY-MM-DD". */
  checkinDays: { checkinDate: string }[]
  totalCheckinDays: number
  continueCheckinDays: number
  todayStudyNum: number
  syncNum: number
  totalStudyNum: number
}

export interface CheckinDayPoster {
  userName: string
  imagePath: string
  checkinDate: string
  wordToday: number
  syncToday: number
  studyDay: number
  /** Minutes of study on that day. */
  studyTimes: number
}

/** A new medal that the app hasn't shown yet. */
export interface UserMedal {
  name: string
  /** Its level, from 1. */
  sort: number
  /** Words still to learn for the next level. */
  num: number
  studyWord: number
  studySync: number
  aiStage: number
  /** Percentage of users who have the medal. */
  rate: number
  /** Coins. */
  reward: number
}

export interface MedalLevel {
  name: string
  /** Its level, from 1. */
  sort: number
  /** Number of words needed for the medal, and a sentence that says so. */
  unlockValue: number
  unlockCondition: string
  /** Coins. */
  reward: number
  num: number
  /** 1 if the learner has the medal. */
  status: number
}

/** The learner's current medal, the number of learned words, and all medals from the lowest. */
export interface MedalLadder {
  name: string
  num: number
  userMedalVOList: MedalLevel[]
}

export interface WordRankEntry {
  userName: string
  imagePath: string
  /** A short name of the learner's level. */
  lvName: string
  /** Words learned in the period. */
  num: number
}

/** The ranking, best first, and the signed-in learner's own row. `sort` is the learner's rank, or 0. */
export interface WordRankBoard extends WordRankEntry {
  wordNumStudyVOList: WordRankEntry[]
  sort: number
}

export interface CityRankEntry {
  regionName: string
  totalWordCount: number
  /** Rank of the city. */
  sort: number
}

/** The ranking of cities, best first, and the signed-in learner's own city. Some cities have no coordinates for the map. */
export interface CityRankBoard extends CityRankEntry {
  wordStudyCityVOList: (CityRankEntry & { lat?: number; lng?: number })[]
}

/** The learner's totals since the beginning. */
export interface Achievement {
  /** Number of days with study. */
  studyDate: number
  /** Minutes. */
  useTime: number
  studyWord: number
  studySync: number
  wordReview: number
  /** Numbers of finished word levels, sentence levels, readings and dictations. */
  wordStage: number
  syncStage: number
  aiStage: number
  wordDictation: number
}

/** The count for one day, "YYYY-MM-DD" in local time. */
export interface DayCount {
  date: string
  count: number
}

export interface DayWordCount {
  date: string
  newCount: number
  reviewCount: number
}

export type Period = { userId?: Id; startDate: string; endDate: string }

/** Returns today's figures of `userId`, or else of the signed-in user. */
export function findStudyToDay(userId?: Id | null) {
  const id = userId || getCachedUserId()
  return httpGet<TodayStudyStats>('/studyCentre/findStudyToDay', id ? { userId: id } : undefined)
}

export const findStudyBookToDay = (data: { bookId: Id }) => httpGet<BookStudyStats>('/studyCentre/findStudyBookToDay', data)

const leaderboard = (path: string) => () => httpGet<WordRankBoard>(path)
export const selectWordNumStudyToday = leaderboard('/studyCentre/selectWordNumStudyToday')
export const selectWordNumStudyWeek = leaderboard('/studyCentre/selectWordNumStudyWeek')
export const selectWordNumStudyYear = leaderboard('/studyCentre/selectWordNumStudyYear')

export const selectWordCity = () => httpGet<CityRankBoard>('/studyCentre/selectWordCity')

export const fetchAchievement = (params: Period & { bookId: Id }) => httpPost<Achievement>('/studyCentre/achievement', params)

export const fetchWordStats = (params: Period) => httpPost<DayWordCount[]>('/studyCentre/wordStats', params)
const dayCounts = (path: string) => (params: Period) => httpPost<DayCount[]>(path, params)
export const fetchSentenceStats = dayCounts('/studyCentre/sentenceStats')
export const fetchReadStats = dayCounts('/studyCentre/readStats')
export const fetchUseTimeStats = dayCounts('/studyCentre/useTimeStats')

/** `month` counts from 1. */
export const getcalendar = (data: { year: number; month: number }) => httpGet<CheckinCalendarMonth>('/studyCentre/calendar', data)

export const getPosterShare = (data: { date: string; userId?: Id }) => httpGet<CheckinDayPoster>('/studyCentre/checkin/poster/share', data)

export const findUserMedalConfigList = () => httpGet<MedalLadder>('/studyCentre/findUserMedalConfigList')

/** Returns the new medal, or null. */
export const findUserMedalVO = (options?: Partial<HttpOptions>) =>
  httpGet<UserMedal | null>('/studyCentre/findUserMedalVO', undefined, undefined, options)

export const addRewardIntegral = (addIntegral: number) => httpGet<unknown>('/studyCentre/addRewardIntegral', { addIntegral })
