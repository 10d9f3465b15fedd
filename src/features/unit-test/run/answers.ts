import type { UnitTestAnswer } from '@/api/unitTest'
import { isSpelled } from '@/shared/study/spelled'

/** The result of a word, as the server gets it, but without the word's id. */
export type Verdict = Omit<UnitTestAnswer, 'wordId'>

/** Adds an answer to the list. It replaces an earlier answer to the same word. */
export function withAnswer(answers: readonly UnitTestAnswer[], answer: UnitTestAnswer) {
  const earlierIndex = answers.findIndex(({ wordId }) => wordId === answer.wordId)
  return earlierIndex < 0 ? [...answers, answer] : answers.map((other, index) => (index === earlierIndex ? answer : other))
}

const PASSING_SCORE = 80

export const judgeReading = (score: number): Verdict => ({ isTrue: score >= PASSING_SCORE ? 1 : 0, score })

export const judgeSpelling = (typed: string, wordName: string): Verdict => ({
  isTrue: isSpelled(typed, wordName) ? 1 : 0,
  userAnswer: typed,
})

export const judgeMeaning = (meaning: { flag?: number }): Verdict => ({ isTrue: Number(meaning.flag) === 1 ? 1 : 0 })
