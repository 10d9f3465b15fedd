import { httpPost } from '@/http/http'

/** A parent's report of an error in a word, a sentence or an article. */
export interface ContentErrorReport {
  /** The description as typed. */
  title: string
  wordId: number | string
  /** Id of the reporting parent. */
  commitId: string
  commitType: 3
  /** Path of the attached picture, or empty. */
  icon: string
  /** 1 a word, 2 a sentence, 4 an article. */
  type: number
  classify: string
  source: string
  bookId: number | string
  textUnitId: number | string
}

/** `list` holds the codes of the kinds of error. A non-empty answer means that the report is stored. */
export const englishWordFeedback = (data: { list: string[]; englishWordFeedback: ContentErrorReport }) =>
  httpPost<number | null>('/englishWordFeedback/add', data)
