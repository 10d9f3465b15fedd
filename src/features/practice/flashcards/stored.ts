import type { DictionaryWord } from '@/api/dictionaryWord'
import { getStored, store } from '@/phone/storage'

/* The records that the flashcards store on the phone, as JSON. */

export const CATEGORY_STORAGE_KEY = 'WORD_FLASHCARD_CATEGORY'
export const STORAGE_KEY = 'WORD_FLASHCARD_STUDY'
export const SETTINGS_STORAGE_KEY = 'WORD_FLASHCARD_SETTINGS'

/** Returns undefined if the stored text is not valid JSON. */
export function readRecord(key: string, onUnreadable?: (error: unknown) => void): unknown {
  const stored = getStored(key)
  try {
    return typeof stored === 'string' ? JSON.parse(stored) : stored
  } catch (error) {
    onUnreadable?.(error)
  }
}

export const storeRecord = (key: string, record: object) => store(key, JSON.stringify(record))

/** The loaded words of a category, and the index of the current one. */
export interface FlashcardStudyCache {
  list: DictionaryWord[]
  index: number
  categoryId: number
  /** The next page to load. */
  pageNum: number
  listFinished: boolean
  total: number
}

/** Returns the words to study. The parameters of the page take precedence over the stored record, which may be missing or damaged. */
export function startOfStudy(stored: unknown, query: { id?: string; index?: string }): FlashcardStudyCache {
  const cache = (stored && typeof stored === 'object' ? stored : {}) as Partial<FlashcardStudyCache>
  const list = Array.isArray(cache.list) ? cache.list : []
  const queryIndex = Number(query.index ?? NaN)
  const index = Number.isFinite(queryIndex) ? queryIndex : Number(cache.index) || 0
  return {
    list,
    index: Math.max(0, Math.min(index, list.length - 1)),
    categoryId: Number(query.id) || Number(cache.categoryId) || 0,
    pageNum: Number(cache.pageNum) || 1,
    listFinished: !!cache.listFinished,
    total: cache.total || list.length,
  }
}

export interface FlashcardSettings {
  /** Whether the next word follows automatically. */
  switchMode: 'manual' | 'auto'
  /** How many times in a row a word is played. */
  playTimes: 1 | 2 | 3
  /** Whether the child reads aloud for a score. */
  voiceEvalEnabled: boolean
}

const validOr = <Value>(fallback: Value, value: unknown, allowed: readonly Value[]) =>
  allowed.includes(value as Value) ? (value as Value) : fallback

/** Returns the stored settings. Missing and invalid ones are replaced by the defaults. */
export function toValidSettings(stored: unknown): FlashcardSettings {
  const settings = (stored && typeof stored === 'object' ? stored : {}) as Record<keyof FlashcardSettings, unknown>
  return {
    switchMode: validOr('manual', settings.switchMode, ['manual', 'auto']),
    playTimes: validOr(2, settings.playTimes, [1, 2, 3]),
    voiceEvalEnabled: validOr(false, settings.voiceEvalEnabled, [true, false]),
  }
}
