import { httpGet, type HttpOptions } from '@/http/http'
import { errand, progressRequest } from './errand'
import type { Id } from './records'
import type { WordPronunciation } from './wordGroupRecord'

/** One phonetic symbol. */
export interface PhoneticItem {
  id: number
  /** As it is shown: "/iː/". */
  phonetic: string
  /** What is read aloud. */
  name: string
  /** Its lesson: 0 monophthongs, 1 diphthongs, 2 voiceless and 3 voiced consonants. */
  phoneme: 0 | 1 | 2 | 3
  /** Its category on the chart, 0 to 7. */
  itemType: number
  spellVideo: string
  studyVideo: string
  audioPath: string
  /** Rich text. */
  studyInfo: string
  relationWord: string
  imgUrl: string
  /** A memory aid and the symbol: "微笑：/iː/". */
  paraphrase: string
  /** Passed on as it is to `selectWordByIds`. */
  wordIds: string | Id[]
  /** Null if the child hasn't read the sound aloud yet. */
  score: number | null
}

export interface PhoneticResult {
  userName: string
  imagePath: string
  /** Coins. */
  integralNumber: number
  /** 0 to 5. */
  star: number
  /** Symbols learned. */
  number: number
  /** Per cent. */
  rate: number
  /** Minutes. */
  useTime: number
  phoneticDetailVOS: { hstId: number; phonetic: string; score: number; audioPath: string }[]
}

export type RelatedWord = Pick<WordPronunciation, 'wordId' | 'name' | 'phoneticBritish' | 'phoneticAmerican' | 'wordAudioVoList'>

export type PhoneticScores = { phoneme: number; phoneticDetailDTOS: { itemId: Id; score: number | null }[] }

export const selectPhoneticAll = (options?: Partial<HttpOptions>) =>
  httpGet<PhoneticItem[]>('/phonetic/selectPhoneticAll', undefined, undefined, options)

/** Returns example words for a sound. */
export const selectWordByIds = (data: Pick<PhoneticItem, 'wordIds'>) => httpGet<RelatedWord[]>('/phonetic/selectWordByIds', data)

/** Submits a finished lesson. Returns the id of its stored result. */
export const phoneticSubmit = errand<PhoneticScores & { useTime: number }, number>('/phonetic/phoneticSubmit', { kind: 'work' })

/** Saves the scores of an unfinished lesson. */
export const phoneticSubmitStudyOut = progressRequest<PhoneticScores>('/phonetic/phoneticSubmitStudyOut')

export const selectPhoneticLog = (data: { userId: Id; phoneticId: Id }) => httpGet<PhoneticResult>('/phonetic/selectPhoneticLog', data)
