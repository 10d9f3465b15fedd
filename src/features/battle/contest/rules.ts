import type { PkAnswerRecord } from '@/api/pk'
import type { PkProgress } from '@/api/pkSocket'
import type { PronunciationMode } from '@/api/wordGroupRecord'
import type { PkMode, PkOption, PkQuestion } from '@/store/pkMatch'

/* The times of a battle, in milliseconds. */

export const COUNTDOWN_DURATION = 3000
export const TIME_TO_ANSWER = 10000
/** A player who stays in another app for this long has left the battle or the invite room. Only a robot waits longer. */
export const MAX_TIME_AWAY = 10000

export const isRight = (option?: PkOption) => Number(option?.flag) === 1

/** Returns the points of an answer: a fast right answer earns more. `costTime` is in milliseconds. */
export function pointsFor(option: PkOption | undefined, costTime: number) {
  if (!isRight(option) || costTime > TIME_TO_ANSWER) return 0
  if (costTime <= 2000) return 10
  return costTime <= 5000 ? 9 : 8
}

export const optionText = (option: PkOption | undefined, mode?: PkMode) => (mode === 1 ? option?.wordName : option?.paraphrase) ?? ''

const correctText = (question: PkQuestion, mode?: PkMode) =>
  optionText(question.paraphraseVoList?.find(isRight), mode) || (mode === 1 ? question.wordName : '')

/** The question that a player answers, and how long it took them. */
export interface AnswerContext {
  question: PkQuestion
  questionNo: number
  mode?: PkMode
  /** Milliseconds. */
  costTime: number
}

/* The answers as they are submitted after the battle. The server expects different fields for each kind of answer. */

export const tappedRow = ({ question, questionNo, mode, costTime }: AnswerContext, option?: PkOption): PkAnswerRecord => ({
  wordId: question.wordId,
  score: pointsFor(option, costTime),
  answer: optionText(option, mode),
  costTime,
  questionNo,
})

export const timedOutRow = ({ question, costTime }: AnswerContext): PkAnswerRecord => ({
  wordId: question.wordId ?? 0,
  score: 0,
  addScore: 0,
  answer: '',
  costTime,
})

/** The answer of an opponent who is a person. The server does not say which wrong option they tapped, so the first one is submitted. */
export function personRow({ question, mode, costTime }: AnswerContext, { wordId, addScore }: PkProgress): PkAnswerRecord {
  const isCorrect = addScore > 0
  const correctAnswer = correctText(question, mode)
  const firstWrong = question.paraphraseVoList?.find((option) => !isRight(option))
  const answer = isCorrect ? correctAnswer : optionText(firstWrong, mode)
  return { wordId, wordName: question.wordName, score: addScore, isCorrect, answer, correctAnswer, costTime }
}

export function robotRow({ question, mode, costTime }: AnswerContext, option?: PkOption): PkAnswerRecord {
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

/** Returns the width of the player's part of the score bar, in per cent. It is at least 5, so that the part stays visible. */
export const scorePercent = (own: number, other: number) => (own + other ? Math.max(Math.round((own / (own + other)) * 100), 5) : 50)

/** Returns the address of the word's recording, if possible in the chosen accent. */
export function wordAudioOf(question: PkQuestion, accent: PronunciationMode) {
  const words = question.wordAudioVoList ?? []
  // Some words are only recorded in parts. The first part is better than silence.
  const [sound] = (accent === 1 ? question.wordBritishSplitAudioVOList : question.wordAmericanSplitAudioVOList) ?? []
  return words.find(({ type }) => type === accent)?.url || words[0]?.url || sound?.audioPath || sound?.url
}
