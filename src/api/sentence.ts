import { httpGet, httpPost } from '@/http/http'
import type { Id, Paged, PageQuery } from './records'

/* Sentence levels, among the endpoints of the word groups. */

/** One sentence level of a book's map. */
export interface SentenceLevel {
  unitId: number
  unitName?: string
  order: number
  /** 0 to 3. */
  star: number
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
  /** Its stretch of the text's recording. */
  startTime: number
  endTime: number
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
  httpGet<TextSentenceList>('/wordGroupRecord/findTextSentenceList', data)

type Progress = { bookId: Id; syncTextUnitId: Id; useTime: number }

/** `trueNUm` are the coins. */
export const conjunctionsSubmit = (data: Progress & { star: number; trueNUm: number }) =>
  httpPost<unknown>('/wordGroupRecord/conjunctionsSubmit', data)

/** Keeps what was built when the level is left. */
export const syncSubmitStudyOut = (data: Progress & { list: { isFinish: number; sentenceId: Id }[] }) =>
  httpPost<unknown>('/wordGroupRecord/syncSubmitStudyOut', data)
