import { httpGet, httpPost } from '@/http/http'
import { request, type Reply } from '@/phone/request'
import { errand } from './errand'
import type { Id, Paged, PageQuery } from './records'

/** 1 British, 2 American. */
export type PronunciationMode = 1 | 2

export interface ChunkAudio {
  audioPath: string
}

export interface WordMeaning {
  wmId?: number
  /** Part of speech, "n." */
  wordSex?: string
  paraphrase: string
}

/** One word with all that is taught about it. Addresses are paths on the static-file host, unless a field's comment says otherwise. */
export interface WordPronunciation {
  id: number
  wordId: number
  /** Unique within its group. */
  wid: number
  name: string
  /** The spelling in chunks, joined by "/"; empty for a word that is learned whole. */
  wordSplit: string
  /** Positions of the vowel letters, counted from 0 and joined by ",". */
  vowelIndex: string
  phoneticBritish: string
  phoneticAmerican: string
  phoneticBritishSplit: string
  phoneticAmericanSplit: string
  wordAudioVoList: { type: PronunciationMode; url: string }[]
  /** One entry for each chunk. */
  wordBritishSplitAudioVOList: ChunkAudio[]
  wordAmericanSplitAudioVOList: ChunkAudio[]
  wordParaphraseVoList: WordMeaning[]
  /** Meanings to choose from; `flag` is 1 for the right one. */
  paraphraseVoList: { paraphrase: string; flag: number }[]
  wordExampleVoList: { exampleName: string; translate: string; audioUrl: string }[]
  /** Paths on the word-picture host. */
  wordPictureVoList: { url: string }[]
  /** A video, or else a picture with sound and text, that helps to remember the word. Only the video has a full address. */
  iconicMemoryVideo?: string
  iconicMemoryImage?: string
  iconicMemoryAudio?: string
  iconicMemoryText?: string
  /** Tips for remembering the word. `splitType` is the method, 1 to 8: 2 points out a familiar word inside this one. */
  wordSplitMemoryVOList?: { splitType: number; splitExplain: string; splitText: string }[]
}

/** The words of one group, about to be studied; stored under "wordrecall". */
export interface WordGroupSession {
  bookId: number
  unitId: number
  groupId: number
  unitName: string
  /** 1 once the group's study was finished. */
  isFinish: number
  /** Only when the group is studied as a review. */
  reviewId?: number
  wordPronunciationVoList: WordPronunciation[]
}

/** One level of a book's map. */
export interface WordLevel {
  groupId: number
  unitId: number
  bookId: number
  /** Number of the unit, and of the level in that unit. */
  uindex: number
  rindex: number
  /** 0 to 3. */
  star: number
  isFinish: number
  /** 3: the test of the level's unit is passed. */
  status: number
  /** The page of the level map that shows this level. A page has 7 levels. */
  pageNum?: number
}

export interface NowGroupPosition {
  /** Page of the current level, and its position there, from 1. */
  wordGroupPage: number
  wordGroupPosition: number
  /** Page and position of the level that the child has finished last, so that the map can reload it. 0 if there is none. */
  syncPage: number
  syncPosition: number
}

/** A finished dictation, review or word game. */
export interface StudySubmit {
  /** Null for a review. */
  groupId: Id | null
  reviewId: Id | null
  bookId: Id
  unitId: Id
  star: number | null
  /** Seconds. */
  useTime: number
  /** Coins. */
  trueNUm: number
  /** Local time, "YYYY-MM-DD HH:mm:ss". */
  finishTime: string
  /** 5 the pronunciation game, 6 the matching game. */
  source: 5 | 6 | null
}

/** The kinds of study that bring coins once a day. What `businessId` is depends on the kind. */
export type StudySource =
  /** Word dictation. `businessId` is the group. */
  | { source: 1; type: 2 }
  /** Articles. `type` 3: reading questions, 6: sentence questions, 7: reading aloud. `businessId` is the article. */
  | { source: 3; type: 3 | 6 | 7 }
  /** Sentence builder. `businessId` is the unit. */
  | { source: 4; type: 4 }
  /** Pronunciation game. `businessId` is the group. */
  | { source: 5; type?: undefined }

export type StudyTodayQuery = StudySource & { bookId: Id; businessId: Id }

export interface UserPoster {
  userName: string
  imagePath: string
  wordToday: number
  studyDay: number
  /** Minutes. */
  studyTimes: number
}

export interface UnitName {
  unitId: number
  unitName: string
}

/** A row of a book's word list. */
export interface BookWord {
  wordId: number
  name: string
  /** The word's level. Shown unchanged. */
  wordGroup: number | string
  phoneticBritish: string
  phoneticAmerican: string
  wordParaphraseVoList: WordMeaning[]
}

/** Which columns of a word list are filled. */
export interface WordListColumns {
  showWord: boolean
  showPhonetic: boolean
  showParaphrase: boolean
}

export interface BookWordNumbers {
  wordNum: number
  /** The most words that a printed list of the whole book may hold. */
  num: number
}

/** "1" newest first, "2" oldest first. */
export type MistakeOrder = '1' | '2'

/** Words that were answered wrong, grouped by the time of the mistake. */
export interface WordMistakes {
  mistakeTime: string
  wordPronunciationVoList: WordPronunciation[]
}

type GroupQuery = { bookId: Id; unitId: Id; groupId: Id; phoneticCategory: 1; number: 1; source: 0 }
type UnitQuery = { bookId: Id; unitId: Id }

const isPositiveInteger = (value: unknown) => Number.isInteger(value) && Number(value) > 0

/** Returns a page of the book's levels. Rejects without a request if the book or the page is invalid. */
export async function findBookUnitWordGroup(data: { bookId: number } & PageQuery) {
  if (![data.bookId, data.pageNum, data.pageSize].every(isPositiveInteger)) throw new Error('查询书本单词组参数无效')
  return httpGet<Paged<WordLevel>>('/wordGroupRecord/findBookUnitWordGroup', data)
}

/** `pageNum` must be the page size of the level map, not a page number. */
export const selectNowGroup = (data: { bookId: Id; pageNum: number }) => httpGet<NowGroupPosition>('/wordGroupRecord/selectNowGroup', data)

export const wordUp = (data: GroupQuery) => httpGet<WordGroupSession>('/wordGroupRecord/wordUp', data)
export const wordGroupRecord = wordUp

/** Returns the id of the stored level result. */
export const wordReadSubmit = errand<{ bookId: Id; unitId: Id; groupId: Id; useTime: number; wordGroupCode: string }, number>(
  '/wordGroupRecord/wordReadSubmit',
  { kind: 'work' },
)

export const wordUpSubmit = errand<StudySubmit>('/wordGroupRecord/wordUpSubmit', { kind: 'work' })
export const gameSubmit = errand<StudySubmit>('/wordGroupRecord/gameSubmit', { kind: 'work' })

/** Returns a non-empty answer if the item was already done today. Shows no message on failure. */
export const findStudyToday = (data: StudyTodayQuery) =>
  httpPost<unknown[]>('/wordGroupRecord/findStudyToday', data, undefined, undefined, { unansweredText: '' })

/** Returns the earlier unit whose test must be passed to unlock this one. */
export const selectUnitTestStatusByUpUnitId = (data: UnitQuery) =>
  httpGet<UnitName | null>('/wordGroupRecord/selectUnitTestStatusByUpUnitId', data)

export const findUserPoster = (data: { userId: Id }) => httpGet<UserPoster>('/wordGroupRecord/findUserPoster', data)

/** With an empty `unitId`, returns the words of the whole book. */
export const selectByBookIdUnitId = (data: UnitQuery & PageQuery) => httpGet<Paged<BookWord>>('/wordGroupRecord/selectByBookIdUnitId', data)

export const selectUnitByList = (data: { bookId: Id }) => httpGet<UnitName[]>('/wordGroupRecord/selectUnitByList', data)

export const selectWordNumByBookId = (data: { bookId: Id }) => httpGet<BookWordNumbers>('/wordGroupRecord/selectWordNumByBookId', data)

export const getUserUnitWordMistake = (data: UnitQuery & PageQuery & { type: MistakeOrder }) =>
  httpGet<Paged<WordMistakes>>('/wordGroupRecord/getUserUnitWordMistake', data)

export const clearUnitTestWordMistake = errand<UnitQuery & { wordIds: Id[] }>('/wordGroupRecord/clearUnitTestWordMistake', { kind: 'work' })

/** Returns the word list of a unit, or of the whole book, as a PDF. Shows no message if that fails: the calling page does. */
export async function exportWordPdf(data: UnitQuery & WordListColumns) {
  return pdfBytes(await request({ url: '/wordGroupRecord/exportWordPdf', method: 'POST', data, responseType: 'bytes' }))
}

export function pdfBytes(reply: Reply) {
  if (reply.statusCode !== 200) throw reply
  return reply.data as ArrayBuffer
}
