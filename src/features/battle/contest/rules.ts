import type { PkAnswerRecord } from '@/api/pk'
import type { PkProgress } from '@/api/pkSocket'
import type { PronunciationMode } from '@/api/wordGroupRecord'
import type { PkMode, PkOption, PkQuestion } from '@/store/pkMatch'

/* The times of a battle, in milliseconds. */

export const COUNTDOWN = 3000
export const TIME_TO_ANSWER = 10000
/** Whoever looks at another app for so long is out of the battle. */
export const LONGEST_AWAY = 10000

export const isRight = (option?: PkOption) => option?.flag === 1

/** The faster a right answer comes, the more it brings. `costTime` is in milliseconds. */
export function pointsFor(option: PkOption | undefined, costTime: number) {
  if (!isRight(option) || costTime > TIME_TO_ANSWER) return 0
  if (costTime <= 2000) return 10
  return costTime <= 5000 ? 9 : 8
}

export const optionText = (option: PkOption | undefined, mode?: PkMode) => (mode === 1 ? option?.wordName : option?.paraphrase) ?? ''

const correctText = (question: PkQuestion, mode?: PkMode) =>
  optionText(question.paraphraseVoList?.find(isRight), mode) || (mode === 1 ? question.wordName : '')

/** One question, at the moment of an answer to it. */
export interface Asked {
  question: PkQuestion
  questionNo: number
  mode?: PkMode
  costTime: number
}

/* The rows of the submitted battle. The server expects other fields for each way in which an answer comes about. */

export const tappedRow = ({ question, questionNo, mode, costTime }: Asked, option?: PkOption): PkAnswerRecord => ({
  wordId: question.wordId,
  score: pointsFor(option, costTime),
  answer: optionText(option, mode),
  costTime,
  questionNo,
})

export const timedOutRow = ({ question, costTime }: Asked): PkAnswerRecord => ({
  wordId: question.wordId ?? 0,
  score: 0,
  addScore: 0,
  answer: '',
  costTime,
})

/** The frame does not tell which wrong option a person tapped: the first one stands for it. */
export function personRow({ question, mode, costTime }: Asked, { wordId, addScore }: PkProgress): PkAnswerRecord {
  const isCorrect = addScore > 0
  const correctAnswer = correctText(question, mode)
  const firstWrong = question.paraphraseVoList?.find((option) => !isRight(option))
  const answer = isCorrect ? correctAnswer : optionText(firstWrong, mode)
  return { wordId, wordName: question.wordName, score: addScore, isCorrect, answer, correctAnswer, costTime }
}

export function robotRow({ question, mode, costTime }: Asked, option?: PkOption): PkAnswerRecord {
  const score = pointsFor(option, costTime)
  return {
    wordId: question.wordId,
    wordName: question.wordName,
    score,
    addScore: score,
    isCorrect: isRight(option),
    answer: optionText(option, mode),
    correctAnswer: correctText(question, mode),
    costTime,
  }
}

/** The share of the score bar, in per cent. */
export const scorePercent = (own: number, other: number) => (own + other ? Math.max(Math.round((own / (own + other)) * 100), 5) : 50)

/** The recording of a question's word, in the chosen accent if there is one. */
export function wordAudioOf(question: PkQuestion, accent: PronunciationMode) {
  const words = question.wordAudioVoList ?? []
  // The first sound of a word that is said in several: better than silence.
  const [sound] = (accent === 1 ? question.wordBritishSplitAudioVOList : question.wordAmericanSplitAudioVOList) ?? []
  return words.find(({ type }) => type === accent)?.url || words[0]?.url || sound?.audioPath || sound?.url
}
