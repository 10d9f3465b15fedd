import type { AiQuestionDTO, AiReadingArticle } from '@/api/aiReading'
import { getStored } from '@/phone/storage'
import { formatClock } from '@/shared/time/clock'
import { storeForParent } from '@/store/parentData'
import { answerRecord, isRight, type QuizQuestion } from './answers'

/** The quiz that was submitted last, for its result page and its review. */
export interface ReadingQuizResult {
  id: number
  /** Seconds. */
  useTime: number
  unitName: string
  bookName: string
  aiQuestionDTOList: AiQuestionDTO[]
  articleData: AiReadingArticle
  /** The coins, and whether it was the first time today, which alone brings any. */
  truenub: number
  isfristtruenub: boolean
  questionsData: QuizQuestion[]
}

const KEY = 'donereade'
const USUAL_COUNT = 5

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
  aiQuestionDTOList: questions.map(answerRecord),
  articleData: article,
  truenub: isFirstToday ? questions.filter(isRight).length : 0,
  isfristtruenub: isFirstToday,
  questionsData: questions.map((question) => ({
    ...question,
    isCorrect: question.isCorrect || 0,
    userAnswerTxt: question.userAnswerTxt || 1,
  })),
})

export const storeResult = (result: ReadingQuizResult) => storeForParent(KEY, result)

export function readResult(): Partial<ReadingQuizResult> | undefined {
  const stored = getStored(KEY)
  return stored && typeof stored === 'object' ? stored : undefined
}

export function figuresOf({ useTime = 0, questionsData, aiQuestionDTOList }: Partial<ReadingQuizResult>) {
  const right = questionsData?.filter(isRight).length ?? 0
  const count = (aiQuestionDTOList ?? questionsData)?.length ?? USUAL_COUNT
  return { minutes: Math.floor(useTime / 60), seconds: useTime % 60, right, accuracy: count ? Math.floor((right * 100) / count) : 0 }
}

/** "02:05"; the minutes stop at 99. */
export const formatTimeLimited = (seconds = 0) => formatClock(Math.min(seconds / 60, 99), seconds % 60)
