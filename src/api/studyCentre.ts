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

export interface WordNumStudy {
  userId: number
  userName: string
  imagePath: string
  wordNum: number
}

export interface WordStudyCity {
  cityName: string
  wordNum: number
}

export interface Achievement {
  /** Days of study. */
  studyDate: number
  /** Minutes. */
  useTime: number
  studyWord: number
  studySync: number
}

export interface DayCount {
  /** Local day, "YYYY-MM-DD". */
  date: string
  count: number
}

type Period = { userId: Id; startDate: string; endDate: string }

/** Today's figures of the given user, else of the signed-in one. */
export function findStudyToDay(userId?: Id) {
  const id = userId ?? getCachedUserId()
  return httpGet<TodayStudyStats>('/studyCentre/findStudyToDay', id ? { userId: id } : undefined)
}

export const findStudyBookToDay = (data: { bookId: Id }) => httpGet<BookStudyStats>('/studyCentre/findStudyBookToDay', data)

const leaderboard = (path: string) => () => httpGet<{ wordNumStudyVOList: WordNumStudy[] }>(path)
export const selectWordNumStudyToday = leaderboard('/studyCentre/selectWordNumStudyToday')
export const selectWordNumStudyWeek = leaderboard('/studyCentre/selectWordNumStudyWeek')
export const selectWordNumStudyYear = leaderboard('/studyCentre/selectWordNumStudyYear')

export const selectWordCity = () => httpGet<{ wordStudyCityVOList: WordStudyCity[] }>('/studyCentre/selectWordCity')

export const fetchAchievement = (params: Period & { bookId: Id }) => httpPost<Achievement>('/studyCentre/achievement', params)

const dayCounts = (path: string) => (params: Period) => httpPost<DayCount[]>(path, params)
export const fetchWordStats = dayCounts('/studyCentre/wordStats')
export const fetchSentenceStats = dayCounts('/studyCentre/sentenceStats')
export const fetchReadStats = dayCounts('/studyCentre/readStats')
export const fetchUseTimeStats = dayCounts('/studyCentre/useTimeStats')

/** `month` counts from 1. */
export const getcalendar = (data: { year: number; month: number }) => httpGet<CheckinCalendarMonth>('/studyCentre/calendar', data)

export const getPosterShare = (data: { date: string; userId?: Id }) => httpGet<CheckinDayPoster>('/studyCentre/checkin/poster/share', data)

/** Null when no new medal was reached. */
export const findUserMedalVO = () => httpGet<UserMedal | null>('/studyCentre/findUserMedalVO')

export const addRewardIntegral = (addIntegral: number) => httpGet<unknown>('/studyCentre/addRewardIntegral', { addIntegral })
