import type { DictionaryWord, DictionaryWordCategory } from '@/api/dictionaryWord'
import { getOssDataUrl, getOssImageUrl } from '@/http/hosts'
import { ensureDecodeURIComponent } from '@/shared/navigation/decode'

/* Texts and addresses that the pages show of categories and words. The server may omit any field. */

type Category = Partial<DictionaryWordCategory>
type Word = Partial<DictionaryWord>

/** Shown for a category or word whose picture is missing or does not load. */
export const DEFAULT_COVER = getOssImageUrl('/images/tanchuan/book.png')

const textOf = (value: unknown) => String(value ?? '').trim()

export const getCategoryCover = (category: Category) => getOssDataUrl(category.imageUrl)
export const getCategoryWordCount = (category: Category) => Number(category.totalCount) || 0

export const getWordEn = (word?: Word) => textOf(word?.name)
export const getWordCn = (word?: Word) => textOf(word?.definition)
export const getWordCover = (word: Word) => getOssDataUrl(word.imageUrl)
export const getWordDefinitionText = (word: Word) => textOf(word.partOfSpeech) + getWordCn(word)

/** Returns a key for `v-for`. */
export const getItemKey = ({ id, name }: Category, position: number, kind: 'cat' | 'word') => String(id ?? `${name || kind}-${position}`)

/** "ˈæpl" → "[ˈæpl]". Some transcriptions already have brackets or slashes. */
export function formatPhonetic(phonetic: unknown) {
  const text = textOf(phonetic)
  return !text || /^[[/]/.test(text) ? text : `[${text}]`
}

export type Accent = 'uk' | 'us'

export const getWordAudioUrl = (word: Word | undefined, accent: Accent) =>
  getOssDataUrl(accent === 'uk' ? word?.ukAudioUrl : word?.usAudioUrl)

/** Returns the preferred accent if the word has a recording in it, or else the other one. Undefined if it has no recording at all. */
export const audibleAccent = (word: Word | undefined, preferred: Accent): Accent | undefined =>
  [preferred, preferred === 'uk' ? 'us' : 'uk'].find((accent): accent is Accent => !!getWordAudioUrl(word, accent as Accent))

/** Returns the category's name from the stored record or, if that belongs to another category, from the page's address. */
export function resolveCategoryName(id: number, stored: unknown, parameter = '') {
  const category = (stored && typeof stored === 'object' ? stored : {}) as Category
  if (Number(category.id) === id && textOf(category.name)) return textOf(category.name)
  return ensureDecodeURIComponent(parameter).trim()
}
