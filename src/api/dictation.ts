import { httpGet, httpPost } from '@/http/http'
import type { CurrentBook } from './bookUnit'
import type { Paged } from './paged'
import type { Id, PageQuery } from './records'
import type { WordPronunciation } from './wordGroupRecord'

export interface DictationWord {
  wordId: number
  wordName: string
  paraphrase: string
  /** A path on the static-file host. */
  englishAudioUrl: string
}

/** The stored result of a level's study or of a dictation. */
export interface DictationLog {
  id: number
  userName: string
  imagePath: string
  bookName: string
  /** The level's code, as "2-5". */
  wordGroupCode: string
  /** Words. */
  number: number
  /** Seconds. */
  useTime: number
  bookId: number
  unitId: number
  groupId: number
  /** Dictations: 2 online, 0 on paper. */
  businessType?: number
  wordDetailVOList: DictationWord[]
}

export interface DictationUnit {
  unitId: number
  unitName: string
  wordDetailVOList: DictationWord[]
}

export interface DictationConfig {
  playMode: number
  playOrder: number
  playInterval: number
  playTimes: number
}

export interface DictationSubmit {
  bookId: Id
  wordIds: Id[]
  /** The play order. */
  type: number
  useTime: number
  /** What `wordIdsCheck` answered. */
  num: number
  businessType: 0 | 2
  wordDictationAnswerDTOS: { wordId: Id; userAnswer: string; useTime: number; isTrue: number }[]
}

/** Books that can be dictated, the current one first. */
export const selectBookStudy = (data: PageQuery) => httpGet<Paged<CurrentBook>>('/dictation/selectDictationBook', data)

export const selectUnitWordBook = (data: { bookId: Id } & PageQuery) => httpGet<Paged<DictationUnit>>('/dictation/selectUnitWordBook', data)

export const selectUserDictationConfig = () => httpGet<Partial<DictationConfig> | null>('/dictation/selectUserDictationConfig')

export const updateUserDictationConfig = (data: DictationConfig) => httpPost<unknown>('/dictation/updateUserDictationConfig', data)

/** One entry for each unit with chosen words. */
export const wordIdsDictation = (data: { unitId: Id; wordIds: Id[] }[]) =>
  httpPost<WordPronunciation[]>('/dictation/wordIdsDictation', data)

export const wordIdsCheck = (data: { ids: Id[] }) => httpGet<number>('/dictation/wordIdsCheck', data)

export const wordDictationSubmit = (data: DictationSubmit) => httpPost<DictationLog>('/dictation/wordDictationSubmit', data)

export const selectDictationLog = (data: { userId: Id; dictationId: Id }) => httpGet<DictationLog>('/dictation/selectDictationLog', data)
