import { httpGet } from '@/http/http'
import { errand, progressRequest } from './errand'
import type { Id, Paged, PageQuery } from './records'

/* Sentence levels. The server has their endpoints under the path of the word levels. */

/** One sentence level of a book's map. */
export interface SentenceLevel {
  unitId: number
  unitName?: string
  order: number
  /** 0 to 3, also as text. */
  star?: number | string
  isFinish: number
  /** `order` and `unitId` of the level that was opened last, or 0. Only the first level in the list has these two fields. */
  orderNow?: number
  unitIdNow?: number
}

export interface TextSentence {
  sentenceId: number
  content: string
  translation: string
  isFinish: number
  /** Where the sentence begins in the text's recording, in seconds or as "00:02.5". */
  startTime?: number | string
  endTime?: number | string
}

/** The sentences of a level. */
export interface TextSentenceList {
  title: string
  /** Recording of the whole text. */
  audioSrc: string
  /** Seconds spent on the level so far. */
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
  /** Number of coins. */
  trueNUm: number
}

export interface SentenceProgress extends Round {
  list: Pick<TextSentence, 'isFinish' | 'sentenceId'>[]
}

export const conjunctionsSubmit = errand<SentenceSubmit>('/wordGroupRecord/conjunctionsSubmit', { kind: 'work' })

/** Saves the sentences built so far when the child leaves the level. */
export const syncSubmitStudyOut = progressRequest<SentenceProgress>('/wordGroupRecord/syncSubmitStudyOut')
