import { httpDelete, httpGet, httpPost } from '@/http/http'
import { request } from '@/phone/request'
import { errand, progressRequest } from './errand'
import type { Id, Paged, PageQuery } from './records'
import { pdfBytes, type WordPronunciation } from './wordGroupRecord'

export interface AiArticleSummary {
  id: number
  /** A path in the asset store. */
  coverImage: string
  englishTitle: string
  title: string
  /** How many marks it gets. */
  difficulty: number
}

export interface AiSentence {
  id: number
  aiReadingId: number
  englishContent: string
  chineseContent: string
  /** Its stretch of the article's recording, in ms. */
  englishStartTime: number
  englishEndTime: number
  analysis?: { remark: string }
  /** 1 once the learner has translated it; `content` is what was saved. */
  isFinish: number
  content?: string | null
}

export interface AiQuestionOption {
  /** 1 is "A". */
  order: number
  content: string
  /** 1 for the right one. */
  isCorrect: number
}

export interface AiReadingQuestion {
  id: number
  title: string
  options: AiQuestionOption[]
  /** `order` of the right option. */
  answerOrder: number
  /** The explanation. */
  parse: string
}

/** An article with the learner's progress on it. */
export interface AiReadingArticle {
  id: number
  bookId: number
  bookName: string
  unitName: string
  englishTitle: string
  title: string
  /** Paths in the asset store. */
  coverImage: string
  englishAudio: string
  wordCount: number
  /** Set for articles that are also translated and analysed. */
  gradeType?: number | null
  /** Not 0 once a translation was saved. */
  sentenceTranslate: number
  /** Key words. */
  wordList?: string[]
  paragraphs: { id: number; sentences: AiSentence[] }[]
  readingQuestions: AiReadingQuestion[]
  sentenceQuestions: AiReadingQuestion[]
}

/** A sentence beside the learner's translation of it. */
export type TranslationPair = Pick<AiSentence, 'id' | 'englishContent' | 'content'>

export interface AiSentenceUserContentDTO {
  aiReadingId: Id
  sentenceId: Id
  isFinish: number
  content?: string | null
}

export interface AiQuestionDTO {
  questionId: Id
  /** All three are of the chosen option, and empty texts without one. */
  order: number | ''
  userAnswer: string
  isCorrect: number | ''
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
  aiQuestionDTOList: AiQuestionDTO[]
  /** 1 when wrong questions were practised again. */
  wrongQuestion: 0 | 1
}

export interface WrongQuestionItem {
  questionTitle: string
  optionList: Pick<AiQuestionOption, 'order' | 'content'>[]
  /** `order` of the option that the child chose. */
  userOrder: number
  isCorrect: number
  parse: string
}

export interface WrongQuestionCategory {
  categoryType: number
  questionList: WrongQuestionItem[]
}

/** An article with the questions that the child got wrong. */
export interface WrongQuestionArticle {
  id: number
  englishTitle: string
  englishContent: string
  /** 0 can be cleared, 1 is cleared. */
  clearStatus: number
  readingCategoryList?: WrongQuestionCategory[]
  sentenceCategoryList?: WrongQuestionCategory[]
}

export type AiArticleQuery = { bookId?: Id; unitId?: Id } & PageQuery

export interface WrongQuestionQuery extends PageQuery {
  userId?: Id
  bookId?: Id
  /** 0 not cleared, 1 cleared, null all. */
  status: 0 | 1 | null
  /** "YYYY-MM-DD". */
  startDate: string | null
  endDate: string | null
}

export const getAiReadingArticles = (data: AiArticleQuery) => httpPost<Paged<AiArticleSummary>>('/aiReading/getAiReadingArticles', data)

export const getAiQuestion = (data: { id: Id }) => httpGet<AiReadingArticle>('/aiReading/getAiQuestion', data)

/** The article's key words. */
export const getAiWordByReadingId = (data: { id: Id }) => httpGet<WordPronunciation[]>('/aiReading/getAiWordByReadingId', data)

export const aiSentenceTranslateOut = progressRequest<AiSentenceUserContentDTO[]>('/aiReading/aiSentenceTranslateOut')

export const selectAiSentenceLog = (id: Id) => httpGet<TranslationPair[]>(`/aiReading/selectAiSentenceLog/${encodeURIComponent(id)}`)

export const aiSentenceDeleteLog = (id: Id) => httpDelete<unknown>(`/aiReading/aiSentenceDeleteLog/${encodeURIComponent(id)}`)

/** `num` are the coins: 5 the first time today, else 0. */
export const aiSentenceReadIngSubmit = errand<{ bookId: Id; aiReadingId: Id; num: number; useTime: number }>(
  '/aiReading/aiSentenceReadIngSubmit',
  { kind: 'work' },
)

export const aiQuestionSubmit = errand<AiQuizSubmit>('/aiReading/aiQuestionSubmit', { kind: 'work' })

export const searchAiWrongQuestionPage = (data: WrongQuestionQuery) =>
  httpPost<Paged<WrongQuestionArticle>>('/aiReading/searchAiWrongQuestionPage', data)

/** The printable article with its questions. Its failures show no message: the page that saves the file tells them. */
export async function aiQuestionPdf(id: Id) {
  return pdfBytes(await request({ url: `/aiReading/aiQuestionPdf?id=${encodeURIComponent(id)}`, responseType: 'bytes' }))
}
