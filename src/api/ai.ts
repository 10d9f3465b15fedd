import { httpPost } from '@/http/http'
import type { Id } from './records'

interface ReadingQuestionOrder {
  userId: Id
  bookId: Id
  wordGroupId: Id
  difficulty: '简单'
  wordList: string[]
  types: { type: number; num: number }[]
}

/** Makes the server prepare reading questions for a finished level. */
export const readingComprehensionQuestion = (data: ReadingQuestionOrder) => httpPost<unknown>('/ai/readingComprehensionQuestion', data)
