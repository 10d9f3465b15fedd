import { httpGet, httpPost } from '@/http/http'
import type { Id } from './records'
import type { WordPronunciation } from './wordGroupRecord'

export interface PhoneticSymbol {
  id: number
  /** 0 and 1 vowels, 2 and 3 consonants. */
  phoneme: 0 | 1 | 2 | 3
}

export type PhoneticScores = { phoneme: number; phoneticDetailDTOS: { itemId: Id; score: number }[] }

export const selectPhoneticAll = () => httpGet<PhoneticSymbol[]>('/phonetic/selectPhoneticAll')

export const selectWordByIds = (data: { wordIds: Id[] | string }) => httpGet<WordPronunciation[]>('/phonetic/selectWordByIds', data)

/** Answers the lesson's result, which the completion page takes whole. */
export const phoneticSubmit = (data: PhoneticScores & { useTime: number }) => httpPost<unknown>('/phonetic/phoneticSubmit', data)

/** Keeps what was scored when the lesson is left. */
export const phoneticSubmitStudyOut = (data: PhoneticScores) => httpPost<unknown>('/phonetic/phoneticSubmitStudyOut', data)

export const selectPhoneticLog = (data: { userId: Id; phoneticId: Id }) => httpGet<unknown>('/phonetic/selectPhoneticLog', data)
