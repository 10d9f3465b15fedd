import type { AiQuestionDTO, AiQuestionOption, AiReadingQuestion } from '@/api/aiReading'

type QuizMode = 'readingQuestions' | 'sentenceQuestions'

export const isQuizMode = (mode?: string): mode is QuizMode => mode === 'readingQuestions' || mode === 'sentenceQuestions'

/** How a set of questions is called, and numbered by the server. */
export const quizKindOf = (mode?: string) =>
  mode === 'readingQuestions'
    ? ({ title: '阅读练习', categoryType: 1, studyType: 3 } as const)
    : ({ title: '句型分析', categoryType: 2, studyType: 6 } as const)

/** A question with `content`, `order` and `isCorrect` of the chosen option: empty texts until there is one. */
export interface QuizQuestion extends AiReadingQuestion {
  userAnswer: string
  userAnswerTxt: number | ''
  isCorrect: number | ''
}

export const unanswered = (question: AiReadingQuestion): QuizQuestion => ({ ...question, userAnswer: '', userAnswerTxt: '', isCorrect: '' })

export const isAnswered = ({ userAnswerTxt }: QuizQuestion) => userAnswerTxt !== ''

export const isRight = ({ isCorrect }: Pick<QuizQuestion, 'isCorrect'>) => Number(isCorrect) === 1

/** An answer is final. */
export const answered = (question: QuizQuestion, { content, order, isCorrect }: AiQuestionOption): QuizQuestion =>
  isAnswered(question) ? question : { ...question, userAnswer: content, userAnswerTxt: order, isCorrect }

/** Once there is an answer, the right option shows, and the chosen one if it is another. */
export function verdictOf(question: QuizQuestion, { order }: AiQuestionOption) {
  if (!isAnswered(question)) return undefined
  if (Number(order) === Number(question.answerOrder)) return 'right'
  return order === question.userAnswerTxt ? 'wrong' : undefined
}

export const answerRecord = ({ id, userAnswerTxt, userAnswer, isCorrect }: QuizQuestion): AiQuestionDTO => ({
  questionId: id,
  order: userAnswerTxt,
  userAnswer,
  isCorrect,
})
