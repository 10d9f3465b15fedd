import type { DictionaryWord, DictionaryWordCategory } from '@/api/dictionaryWord'
import { getOssDataUrl, getOssImageUrl } from '@/http/hosts'
import { ensureDecodeURIComponent } from '@/shared/navigation/decode'

/* What the pages show of categories and words. The server may leave out any field. */

type Category = Partial<DictionaryWordCategory>
type Word = Partial<DictionaryWord>

/** For what has no picture, or one that does not load. */
export const DEFAULT_COVER = getOssImageUrl('/images/tanchuan/book.png')

const textOf = (value: unknown) => String(value ?? '').trim()

export const getCategoryCover = (category: Category) => getOssDataUrl(category.imageUrl)
export const getCategoryWordCount = (category: Category) => Number(category.totalCount) || 0

export const getWordEn = (word?: Word) => textOf(word?.name)
export const getWordCn = (word?: Word) => textOf(word?.definition)
export const getWordCover = (word: Word) => getOssDataUrl(word.imageUrl)
export const getWordDefinitionText = (word: Word) => textOf(word.partOfSpeech) + getWordCn(word)

/** Tells the cards of a list apart. */
export const getItemKey = ({ id, name }: Category, position: number, kind: 'cat' | 'word') => String(id ?? `${name || kind}-${position}`)

/** Transcriptions come with or without their brackets. */
export function formatPhonetic(phonetic: unknown) {
  const text = textOf(phonetic)
  return !text || /^[[/]/.test(text) ? text : `[${text}]`
}

export type Accent = 'uk' | 'us'

export const getWordAudioUrl = (word: Word | undefined, accent: Accent) =>
  getOssDataUrl(accent === 'uk' ? word?.ukAudioUrl : word?.usAudioUrl)

/** The accent in which a word is heard: the learner's own, else the other one, if it has a recording. */
export const audibleAccent = (word: Word | undefined, preferred: Accent): Accent | undefined =>
  [preferred, preferred === 'uk' ? 'us' : 'uk'].find((accent): accent is Accent => !!getWordAudioUrl(word, accent as Accent))

/** The category's name: as it was tapped, else as the address of its page tells it. */
export function resolveCategoryName(id: number, tapped: unknown, parameter = '') {
  const category = (tapped && typeof tapped === 'object' ? tapped : {}) as Category
  if (Number(category.id) === id && textOf(category.name)) return textOf(category.name)
  return ensureDecodeURIComponent(parameter).trim()
}
