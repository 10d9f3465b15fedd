import { httpGet } from '@/http/http'
import { errand, progressRequest } from './errand'
import type { Id, Paged, PageQuery } from './records'

/* Sentence levels, among the endpoints of the word groups. */

/** One sentence level of a book's map. */
export interface SentenceLevel {
  unitId: number
  unitName?: string
  order: number
  /** 0 to 3, also as text. */
  star?: number | string
  isFinish: number
  /** On the first level only: the level that was opened last; 0 when none was. */
  orderNow?: number
  unitIdNow?: number
}

export interface TextSentence {
  sentenceId: number
  content: string
  translation: string
  isFinish: number
  /** Its stretch of the text's recording: seconds, or a clock such as "00:02.5". */
  startTime?: number | string
  endTime?: number | string
}

/** The sentences of a level. */
export interface TextSentenceList {
  title: string
  /** Recording of the whole text. */
  audioSrc: string
  /** Seconds that the level has taken so far. */
  useTime: number
  textUnitId: number
  list: TextSentence[]
}

export const findUnitTestVO = (data: { bookId: Id } & PageQuery) => httpGet<Paged<SentenceLevel>>('/wordGroupRecord/findUnitTestVO', data)

export const getSentence = (data: { bookId: Id; unitId: Id; category: '3' }) =>
  httpGet<TextSentenceList | null>('/wordGroupRecord/findTextSentenceList', data)

interface Round {
  bookId: Id
  /** The level's `unitId`. */
  syncTextUnitId: Id
  useTime: number
}

export interface SentenceSubmit extends Round {
  star: number
  /** The coins. */
  trueNUm: number
}

export interface SentenceProgress extends Round {
  list: Pick<TextSentence, 'isFinish' | 'sentenceId'>[]
}

export const conjunctionsSubmit = errand<SentenceSubmit>('/wordGroupRecord/conjunctionsSubmit', { kind: 'work' })

/** Keeps what was built when the level is left. */
export const syncSubmitStudyOut = progressRequest<SentenceProgress>('/wordGroupRecord/syncSubmitStudyOut')
