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

/** Asks for reading questions on a finished level, to be ready when the child reads. */
export const readingComprehensionQuestion = (data: ReadingQuestionOrder) => httpPost<unknown>('/ai/readingComprehensionQuestion', data)
