import { httpGet } from '@/http/http'
import { errand } from './errand'
import type { Id, Paged, PageQuery } from './records'
import type { PronunciationMode } from './wordGroupRecord'

/* The three tests of a unit. The server has their endpoints under the path of the word levels. */

/** 1 pronunciation, 2 dictation, 3 hearing a word and choosing its meaning. */
export type UnitTestType = 1 | 2 | 3

/** A word to test. All three tests use the same list. */
export interface UnitTestWord {
  wordId: number
  /** The English word, which the child reads or types. */
  wordName: string
  /** All its meanings in one text. */
  resultStr: string
  phoneticBritish: string
  phoneticAmerican: string
  /** Positions of the vowel letters, counted from 0 and joined by ",". */
  vowelIndex: string
  wordAudioVoList: { type: PronunciationMode; url: string }[]
  /** Paths on the word-picture host. */
  wordPictureVoList: { url: string }[]
  /** Meanings to choose from; `flag` is 1 for the right one. */
  paraphraseVoList: { paraphrase: string; flag: number }[]
}

export interface UnitTestAnswer {
  wordId: Id
  isTrue: 0 | 1
  /** The text that the child has typed. */
  userAnswer?: string
  /** Score of the pronunciation test. */
  score?: number
}

/** The status of each test: missing or null if not taken, 0 if failed, anything else if passed. */
export interface UnitTestStatus {
  soundIsPass?: number | null
  dictationIsPass?: number | null
  chineseIsPass?: number | null
}

export interface UnitTestResult {
  bookId: number
  unitId: number
  testType: UnitTestType
  userName: string
  imagePath: string
  /** Stars, 0 to 5. */
  start: number
  bookName: string
  unitName: string
  /** Number of words, and of right answers. */
  num: number
  trueNum: number
  /** Percentage of right answers. */
  rate: number
  /** Seconds. */
  useTime: number
  userUnitTestRecordLogVOList: {
    wordId: number
    wordName: string
    paraphrase: string
    englishAudioUrl: string
    isTrue: number
    score?: number
    userAnswer?: string
  }[]
}

/** An earlier test. */
export interface UnitTestRecord {
  id: number
  testType: UnitTestType
  unitId: number
  unitName: string
  updateTime: string
}

type UnitQuery = { bookId: Id; unitId: Id }

export interface UnitTestSubmit extends UnitQuery {
  /** A `UnitTestType` as text. */
  testType: string
  /** Seconds. */
  useTime: number
  unitWordTestLogDTOList: UnitTestAnswer[]
}

export const unitWordTest = (data: UnitQuery) => httpGet<{ wordTestVOList: UnitTestWord[] }>('/wordGroupRecord/unitWordTest', data)

/** Returns the id of the stored test. */
export const unitWordSubmit = errand<UnitTestSubmit, number>('/wordGroupRecord/unitWordSubmit', { kind: 'work' })

export const unitWordTesDetail = (data: { unitWordTesId: Id }) => httpGet<UnitTestResult>('/wordGroupRecord/unitWordTesDetail', data)

export const unitWordTestList = (data: { bookId: Id } & PageQuery) =>
  httpGet<Paged<UnitTestRecord>>('/wordGroupRecord/unitWordTestList', data)

export const selectTestTypeStatus = (data: UnitQuery) => httpGet<UnitTestStatus>('/wordGroupRecord/selectTestTypeStatus', data)
