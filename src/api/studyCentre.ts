import { httpGet, httpPost } from '@/http/http'
import type { Id } from './records'
import { getCachedUserId } from './student'

export interface TodayStudyStats {
  /** Minutes. */
  useTime: number
  wordNew: number
  syncNum: number
  wordReview: number
  /** Words learned in the current book; the home page adds it. */
  reviewCount?: number
}

export interface BookStudyStats {
  /** The book's words, and those of them that were learned. */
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
  /** Minutes of that day. */
  studyTimes: number
}

/** A medal that was reached and not yet announced. */
export interface UserMedal {
  name: string
  /** Its level, from 1. */
  sort: number
  /** Words still to learn for the next level. */
  num: number
  studyWord: number
  studySync: number
  aiStage: number
  /** Per cent of the users who own it. */
  rate: number
  /** Coins. */
  reward: number
}

export interface MedalLevel {
  name: string
  /** Its level, from 1. */
  sort: number
  /** The words that it takes, and the same as a sentence. */
  unlockValue: number
  unlockCondition: string
  /** Coins. */
  reward: number
  num: number
  /** 1: unlocked. */
  status: number
}

/** The learner's present medal, the words learned, and all levels from the lowest. */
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

/** Best first, with the asking learner's own row; `sort` is their place, 0 without one. */
export interface WordRankBoard extends WordRankEntry {
  wordNumStudyVOList: WordRankEntry[]
  sort: number
}

export interface CityRankEntry {
  regionName: string
  totalWordCount: number
  /** Its place. */
  sort: number
}

/** Best first, with the asking learner's own city. Not every city has a place on the map. */
export interface CityRankBoard extends CityRankEntry {
  wordStudyCityVOList: (CityRankEntry & { lat?: number; lng?: number })[]
}

/** All that a learner has done. */
export interface Achievement {
  /** Days of study. */
  studyDate: number
  /** Minutes. */
  useTime: number
  studyWord: number
  studySync: number
  wordReview: number
  /** Levels of words and of sentences, readings, dictations. */
  wordStage: number
  syncStage: number
  aiStage: number
  wordDictation: number
}

/** Of a local day, "YYYY-MM-DD". */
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

/** Today's figures of the given user, else of the signed-in one. */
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

/** Null when no new medal was reached. */
export const findUserMedalVO = () => httpGet<UserMedal | null>('/studyCentre/findUserMedalVO')

export const addRewardIntegral = (addIntegral: number) => httpGet<unknown>('/studyCentre/addRewardIntegral', { addIntegral })
