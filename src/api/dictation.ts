import { httpGet, httpPost } from '@/http/http'
import { errand } from './errand'
import type { CurrentBook } from './bookUnit'
import type { Id, Paged, PageQuery } from './records'
import type { PronunciationMode } from './wordGroupRecord'

export interface DictationUnitWord {
  wordId: number
  wordName: string
  paraphrase: string
  /** A path on the static-file host. */
  englishAudioUrl: string
}

export interface DictationUnit {
  unitId: number
  unitName: string
  /** 0, null or missing if the words aren't learned yet. Then the unit can't be tested. */
  status?: number | null
  wordDetailVOList?: DictationUnitWord[]
}

/** A word to dictate. Recordings are paths on the static-file host, the picture is a path on the word-picture host. */
export interface DictationWord {
  wordId: number
  wordName: string
  paraphrase: string
  wordAudioVoList: { type: PronunciationMode; url: string }[]
  /** Empty if the word has no Chinese recording. */
  chineseAudioUrl: string
  imageUrl: string
  bookId: number
}

export interface DictationConfig {
  /** 1 English, 2 Chinese, 3 both. */
  playMode: number
  /** 1 in the given order, 2 shuffled. */
  playOrder: number
  /** Seconds. */
  playInterval: number
  playTimes: number
}

export interface DictationSubmit {
  bookId: Id
  wordIds: Id[]
  /** The play order. */
  type: number
  useTime: number
  /** The answer of `wordIdsCheck`. */
  num: unknown
  /** 2 online, 0 on paper. */
  businessType: 0 | 2
  wordDictationAnswerDTOS: { wordId: Id; userAnswer: string; useTime: number; isTrue: number }[]
}

/** The stored result of a level's study. */
export interface DictationLog {
  id: number
  userName: string
  imagePath: string
  bookName: string
  /** Unit and level, such as "2-5". */
  wordGroupCode: string
  /** Number of words. */
  number: number
  /** Seconds. */
  useTime: number
  bookId: number
  unitId: number
  groupId: number
  wordDetailVOList: DictationUnitWord[]
}

/** The stored result of a dictation. */
export interface DictationResult extends Pick<DictationLog, 'userName' | 'imagePath' | 'number' | 'useTime'> {
  businessType: 0 | 2
  type: number
  trueNumber: number
  /** Percentage of right answers. */
  rate: number
  /** Coins. */
  integralNumber: number
  wordDetailVOList: (DictationUnitWord & { isTrue: number; userAnswer: string })[]
}

/** Books that can be dictated, the current one first. */
export const selectBookStudy = (data: PageQuery) => httpGet<Paged<CurrentBook>>('/dictation/selectDictationBook', data)

export const selectUnitWordBook = (data: { bookId: Id } & PageQuery) => httpGet<Paged<DictationUnit>>('/dictation/selectUnitWordBook', data)

export const selectUserDictationConfig = () => httpGet<Partial<DictationConfig> | null>('/dictation/selectUserDictationConfig')

export const updateUserDictationConfig = (data: DictationConfig) => httpPost<unknown>('/dictation/updateUserDictationConfig', data)

/** Returns the words to dictate. `data` has one entry for each unit with chosen words. */
export const wordIdsDictation = (data: { unitId: Id; wordIds: Id[] }[]) => httpPost<DictationWord[]>('/dictation/wordIdsDictation', data)

export const wordIdsCheck = (data: { ids: Id[] }) => httpGet<unknown>('/dictation/wordIdsCheck', data)

/** Returns the id of the stored dictation. */
export const wordDictationSubmit = errand<DictationSubmit, number>('/dictation/wordDictationSubmit', { kind: 'work' })

/** Returns the stored result of a level or of a dictation, depending on the id. */
export const selectDictationLog = <Result extends DictationLog | DictationResult = DictationLog>(data: { userId: Id; dictationId: Id }) =>
  httpGet<Result>('/dictation/selectDictationLog', data)
