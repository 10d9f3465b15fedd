import { httpGet } from '@/http/http'
import { errand } from './errand'
import type { Id, Paged, PageQuery } from './records'
import type { PronunciationMode } from './wordGroupRecord'

/* The three tests of a unit, among the endpoints of the word groups. */

/** 1 pronunciation, 2 dictation, 3 hearing a word and choosing its meaning. */
export type UnitTestType = 1 | 2 | 3

/** One word to be tested; all three tests use the same list. */
export interface UnitTestWord {
  wordId: number
  /** What is read, typed and expected. */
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
  /** What was typed. */
  userAnswer?: string
  /** Of the pronunciation test. */
  score?: number
}

/** For each test: missing or null while it was not taken, 0 when it was failed, anything else when passed. */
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
  /** Words in all, and those answered right. */
  num: number
  trueNum: number
  /** Right answers in per cent. */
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

/** A test taken earlier. */
export interface UnitTestRecord {
  id: number
  testType: UnitTestType
  unitId: number
  unitName: string
  updateTime: string
}

type UnitQuery = { bookId: Id; unitId: Id }

export interface UnitTestSubmit extends UnitQuery {
  /** The digit of a `UnitTestType`. */
  testType: string
  /** Seconds. */
  useTime: number
  unitWordTestLogDTOList: UnitTestAnswer[]
}

export const unitWordTest = (data: UnitQuery) => httpGet<{ wordTestVOList: UnitTestWord[] }>('/wordGroupRecord/unitWordTest', data)

/** Answers the id of the stored test. */
export const unitWordSubmit = errand<UnitTestSubmit, number>('/wordGroupRecord/unitWordSubmit', { kind: 'work' })

export const unitWordTesDetail = (data: { unitWordTesId: Id }) => httpGet<UnitTestResult>('/wordGroupRecord/unitWordTesDetail', data)

export const unitWordTestList = (data: { bookId: Id } & PageQuery) =>
  httpGet<Paged<UnitTestRecord>>('/wordGroupRecord/unitWordTestList', data)

export const selectTestTypeStatus = (data: UnitQuery) => httpGet<UnitTestStatus>('/wordGroupRecord/selectTestTypeStatus', data)
