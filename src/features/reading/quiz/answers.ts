import type { AiQuestionDTO, AiQuestionOption, AiReadingQuestion } from '@/api/aiReading'

type QuizMode = 'readingQuestions' | 'sentenceQuestions'

export const isQuizMode = (mode?: string): mode is QuizMode => mode === 'readingQuestions' || mode === 'sentenceQuestions'

/** Returns the title of a quiz, and the numbers that stand for it in requests. */
export const quizKindOf = (mode?: string) =>
  mode === 'readingQuestions'
    ? ({ title: '阅读练习', categoryType: 1, studyType: 3 } as const)
    : ({ title: '句型分析', categoryType: 2, studyType: 6 } as const)

/** A question with fields of the option that the child has chosen. They are empty texts until the question is answered. */
export interface QuizQuestion extends AiReadingQuestion {
  /** `content` of the option. */
  userAnswer: string
  /** `order` of the option. */
  userAnswerTxt: number | ''
  isCorrect: number | ''
}

export const withoutAnswer = (question: AiReadingQuestion): QuizQuestion => ({
  ...question,
  userAnswer: '',
  userAnswerTxt: '',
  isCorrect: '',
})

export const isAnswered = ({ userAnswerTxt }: QuizQuestion) => userAnswerTxt !== ''

export const isRight = ({ isCorrect }: Pick<QuizQuestion, 'isCorrect'>) => Number(isCorrect) === 1

/** Returns the question with the chosen option. If it already has an answer, that one stays. */
export const withAnswer = (question: QuizQuestion, { content, order, isCorrect }: AiQuestionOption): QuizQuestion =>
  isAnswered(question) ? question : { ...question, userAnswer: content, userAnswerTxt: order, isCorrect }

/** Returns how an option is marked. Once the question is answered, the right option is marked, and the chosen one if it is wrong. */
export function verdictOf(question: QuizQuestion, { order }: AiQuestionOption) {
  if (!isAnswered(question)) return undefined
  if (Number(order) === Number(question.answerOrder)) return 'right'
  return order === question.userAnswerTxt ? 'wrong' : undefined
}

export const answerRecordOf = ({ id, userAnswerTxt, userAnswer, isCorrect }: QuizQuestion): AiQuestionDTO => ({
  questionId: id,
  order: userAnswerTxt,
  userAnswer,
  isCorrect,
})
