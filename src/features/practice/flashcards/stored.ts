import type { DictionaryWord } from '@/api/dictionaryWord'
import { getStored, store } from '@/phone/storage'
import { PAGE_SIZE } from './useCardList'

/* What the flashcards keep on the phone, each record as JSON text. */

export const CATEGORY_STORAGE_KEY = 'WORD_FLASHCARD_CATEGORY'
export const STORAGE_KEY = 'WORD_FLASHCARD_STUDY'
export const SETTINGS_STORAGE_KEY = 'WORD_FLASHCARD_SETTINGS'

/** Nothing when the text is no JSON. */
export function readRecord(key: string, onUnreadable?: (error: unknown) => void): unknown {
  const stored = getStored(key)
  try {
    return typeof stored === 'string' ? JSON.parse(stored) : stored
  } catch (error) {
    onUnreadable?.(error)
  }
}

export const keepRecord = (key: string, record: object) => store(key, JSON.stringify(record))

/** The words of a category as far as they are loaded, and the one that is studied. */
export interface FlashcardStudyCache {
  list: DictionaryWord[]
  index: number
  categoryId: number
  /** The next page to ask for. */
  pageNum: number
  listFinished: boolean
  total: number
}

/** Where the study starts: the page's parameters win over the stored record. */
export function startOfStudy(stored: unknown, query: { id?: string; index?: string }): FlashcardStudyCache {
  const cache = (stored && typeof stored === 'object' ? stored : {}) as Partial<FlashcardStudyCache>
  const list = Array.isArray(cache.list) ? cache.list : []
  const asked = Number(query.index ?? NaN)
  const index = Number.isFinite(asked) ? asked : Number(cache.index) || 0
  return {
    list,
    index: Math.max(0, Math.min(index, list.length - 1)),
    categoryId: Number(query.id) || Number(cache.categoryId) || 0,
    // Never a page whose words are held already.
    pageNum: Math.max(cache.pageNum || 1, Math.ceil(list.length / PAGE_SIZE) + 1),
    listFinished: !!cache.listFinished,
    total: cache.total || list.length,
  }
}

export interface FlashcardSettings {
  /** Whether the next word comes by itself. */
  switchMode: 'manual' | 'auto'
  /** How often a word sounds each time. */
  playTimes: 1 | 2 | 3
  /** Whether the child reads aloud for a score. */
  voiceEvalEnabled: boolean
}

const one = <Value>(value: unknown, allowed: readonly Value[], usual: Value) =>
  allowed.includes(value as Value) ? (value as Value) : usual

/** The stored settings, each as far as it is valid. */
export function validSettings(stored: unknown): FlashcardSettings {
  const settings = (stored && typeof stored === 'object' ? stored : {}) as Record<keyof FlashcardSettings, unknown>
  return {
    switchMode: one(settings.switchMode, ['manual', 'auto'], 'manual'),
    playTimes: one(settings.playTimes, [1, 2, 3], 2),
    voiceEvalEnabled: one(settings.voiceEvalEnabled, [true, false], false),
  }
}
