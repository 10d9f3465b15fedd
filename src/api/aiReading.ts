import { httpDelete, httpGet, httpPost } from '@/http/http'
import { request } from '@/phone/request'
import type { Paged } from './paged'
import type { Id, PageQuery } from './records'
import { pdfBytes } from './wordGroupRecord'

export interface AiArticleSummary {
  id: number
  bookId: number
}

export interface AiSentence {
  id: number
}

export interface AiQuestion {
  id: number
}

export interface AiArticle extends AiArticleSummary {
  /** A path on the static-file host. */
  englishAudio: string
  paragraphs: { sentences: AiSentence[] }[]
  readingQuestions: AiQuestion[]
  sentenceQuestions: AiQuestion[]
}

export interface AiArticleWord {
  name: string
  /** Chunks joined by "/". */
  wordSplit: string
  phoneticBritishSplit: string
}

export interface AiTranslation {
  aiReadingId: Id
  sentenceId: Id
  isFinish: number
  content: string
}

export interface AiQuizSubmit {
  aiReadingId: Id
  bookId: Id
  /** 1 reading questions, 2 sentence questions. */
  categoryType: 1 | 2
  useTime: number
  /** Questions asked, and answered right. */
  number: number
  num: number
  aiQuestionDTOList: { questionId: Id; order: number; userAnswer: string; isCorrect: number }[]
  wrongQuestion: unknown
}

export const getAiReadingArticles = (data: { bookId: Id; unitId: Id } & PageQuery) =>
  httpPost<Paged<AiArticleSummary>>('/aiReading/getAiReadingArticles', data)

export const getAiQuestion = (data: { id: Id }) => httpGet<AiArticle>('/aiReading/getAiQuestion', data)

export const getAiWordByReadingId = (data: { id: Id }) => httpGet<AiArticleWord[]>('/aiReading/getAiWordByReadingId', data)

export const aiSentenceTranslateOut = (data: AiTranslation[]) => httpPost<unknown>('/aiReading/aiSentenceTranslateOut', data)

export const selectAiSentenceLog = (id: Id) => httpGet<AiTranslation[]>(`/aiReading/selectAiSentenceLog/${id}`)

export const aiSentenceDeleteLog = (id: Id) => httpDelete<unknown>(`/aiReading/aiSentenceDeleteLog/${id}`)

/** `num` are the coins: 5 the first time today, else 0. */
export const aiSentenceReadIngSubmit = (data: { bookId: Id; aiReadingId: Id; num: number; useTime: number }) =>
  httpPost<unknown>('/aiReading/aiSentenceReadIngSubmit', data)

export const aiQuestionSubmit = (data: AiQuizSubmit) => httpPost<unknown>('/aiReading/aiQuestionSubmit', data)

/** `status` null asks for all. */
export const searchAiWrongQuestionPage = (
  data: { userId: Id; bookId: Id; startDate: string; endDate: string; status: number | null } & PageQuery,
) => httpPost<Paged<unknown>>('/aiReading/searchAiWrongQuestionPage', data)

/** The printable article with its questions. Its failures show no message: the page that saves the file tells them. */
export async function aiQuestionPdf(id: Id) {
  return pdfBytes(await request({ url: `/aiReading/aiQuestionPdf?id=${id}`, responseType: 'bytes' }))
}
