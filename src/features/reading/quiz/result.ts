import type { AiQuestionDTO, AiReadingArticle } from '@/api/aiReading'
import { getStored } from '@/phone/storage'
import { formatClock } from '@/shared/time/clock'
import { storeForParent } from '@/store/parentData'
import { answerRecordOf, isRight, type QuizQuestion } from './answers'

/** The quiz that was handed in last. It is stored on the phone for the result page and for the review. */
export interface ReadingQuizResult {
  id: number
  /** Seconds. */
  useTime: number
  unitName: string
  bookName: string
  aiQuestionDTOList: AiQuestionDTO[]
  articleData: AiReadingArticle
  /** The number of coins. The same quiz earns them only once a day. */
  truenub: number
  /** Whether the child has done this quiz for the first time today. */
  isfristtruenub: boolean
  questionsData: QuizQuestion[]
}

const STORAGE_KEY = 'donereade'
const DEFAULT_QUESTION_COUNT = 5

export const resultOf = (
  article: AiReadingArticle,
  questions: QuizQuestion[],
  useTime: number,
  isFirstToday: boolean,
): ReadingQuizResult => ({
  id: article.id,
  useTime,
  unitName: article.unitName,
  bookName: article.bookName,
  aiQuestionDTOList: questions.map(answerRecordOf),
  articleData: article,
  truenub: isFirstToday ? questions.filter(isRight).length : 0,
  isfristtruenub: isFirstToday,
  questionsData: questions.map((question) => ({
    ...question,
    isCorrect: question.isCorrect || 0,
    userAnswerTxt: question.userAnswerTxt || 1,
  })),
})

export const storeResult = (result: ReadingQuizResult) => storeForParent(STORAGE_KEY, result)

export function readResult(): Partial<ReadingQuizResult> | undefined {
  const stored = getStored(STORAGE_KEY)
  return stored && typeof stored === 'object' ? stored : undefined
}

export function figuresOf({ useTime = 0, questionsData, aiQuestionDTOList }: Partial<ReadingQuizResult>) {
  const right = questionsData?.filter(isRight).length ?? 0
  const count = (aiQuestionDTOList ?? questionsData)?.length ?? DEFAULT_QUESTION_COUNT
  return { minutes: Math.floor(useTime / 60), seconds: useTime % 60, right, accuracy: count ? Math.floor((right * 100) / count) : 0 }
}

/** Formats seconds as "02:05". Shows at most 99 minutes. */
export const formatTimeLimited = (seconds = 0) => formatClock(Math.min(seconds / 60, 99), seconds % 60)
