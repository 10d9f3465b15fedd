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
  /** Difficulty from 1 to 5, shown as stars. */
  difficulty: number
}

export interface AiSentence {
  id: number
  aiReadingId: number
  englishContent: string
  chineseContent: string
  /** Where the sentence begins in the article's recording, in milliseconds. */
  englishStartTime: number
  englishEndTime: number
  analysis?: { remark: string }
  /** 1 if the learner has translated the sentence. The translation is in `content`. */
  isFinish: number
  content?: string | null
}

export interface AiQuestionOption {
  /** Position of the option: 1 is "A". */
  order: number
  content: string
  /** 1 for the right option. */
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
  /** Only articles with a `gradeType` have a translation and an analysis. */
  gradeType?: number | null
  /** Not 0 once a translation was saved. */
  sentenceTranslate: number
  /** Key words. */
  wordList?: string[]
  paragraphs: { id: number; sentences: AiSentence[] }[]
  readingQuestions: AiReadingQuestion[]
  sentenceQuestions: AiReadingQuestion[]
}

/** A sentence with the learner's translation (`content`). */
export type TranslationPair = Pick<AiSentence, 'id' | 'englishContent' | 'content'>

export interface AiSentenceUserContentDTO {
  aiReadingId: Id
  sentenceId: Id
  isFinish: number
  content?: string | null
}

export interface AiQuestionDTO {
  questionId: Id
  /** Position of the chosen option. Like the next two fields, an empty text if none was chosen. */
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
  /** Number of questions, and of right answers. */
  number: number
  num: number
  aiQuestionDTOList: AiQuestionDTO[]
  /** 1 if the child has practised earlier wrong questions. */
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
  /** 1 if the child has practised these questions again and answered them correctly, otherwise 0. */
  clearStatus: number
  readingCategoryList?: WrongQuestionCategory[]
  sentenceCategoryList?: WrongQuestionCategory[]
}

export type AiArticleQuery = { bookId?: Id; unitId?: Id } & PageQuery

export interface WrongQuestionQuery extends PageQuery {
  userId?: Id
  bookId?: Id
  /** 0 for articles with wrong questions, 1 for cleared ones, null for all. */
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

/** `num` is the number of coins: 5 for the first time today, 0 otherwise. */
export const aiSentenceReadIngSubmit = errand<{ bookId: Id; aiReadingId: Id; num: number; useTime: number }>(
  '/aiReading/aiSentenceReadIngSubmit',
  { kind: 'work' },
)

export const aiQuestionSubmit = errand<AiQuizSubmit>('/aiReading/aiQuestionSubmit', { kind: 'work' })

export const searchAiWrongQuestionPage = (data: WrongQuestionQuery) =>
  httpPost<Paged<WrongQuestionArticle>>('/aiReading/searchAiWrongQuestionPage', data)

/** Returns the article with its questions as a PDF. Shows no message if that fails: the calling page does. */
export async function aiQuestionPdf(id: Id) {
  return pdfBytes(await request({ url: `/aiReading/aiQuestionPdf?id=${encodeURIComponent(id)}`, responseType: 'bytes' }))
}
