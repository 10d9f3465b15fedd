import { httpGet, httpPost } from '@/http/http'
import type { Paged, PageQuery } from './records'

/** A set of flashcards. Pictures and recordings of cards are paths in the asset store. */
export interface DictionaryWordCategory {
  id: number
  name: string
  imageUrl: string
  /** Number of words. */
  totalCount: number
}

export interface DictionaryWord {
  id: number
  name: string
  /** The meaning in Chinese. */
  definition: string
  partOfSpeech: string
  imageUrl: string
  ukPhonetic: string
  usPhonetic: string
  ukAudioUrl: string
  usAudioUrl: string
}

/** Returns the categories whose name contains `name`, or all if it is empty. */
export const getDictionaryWordCategory = ({ name = '', pageNum, pageSize }: PageQuery & { name?: string }) =>
  httpPost<Paged<DictionaryWordCategory>>('/parent/dictionaryWord/getDictionaryWordCategory', { name, pageNum, pageSize })

export const getDictionaryWordByCategoryId = ({ id, pageNum, pageSize }: PageQuery & { id: number }) =>
  httpGet<Paged<DictionaryWord>>('/parent/dictionaryWord/getDictionaryWordByCategoryId', { id, pageNum, pageSize })
