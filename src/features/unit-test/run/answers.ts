import type { UnitTestAnswer } from '@/api/unitTest'
import { isSpelled } from '@/shared/study/spelled'

/** What a test has found about its current word. */
export type Verdict = Omit<UnitTestAnswer, 'wordId'>

/** One answer for each word: a later one takes the place of the earlier. */
export function withAnswer(answers: readonly UnitTestAnswer[], answer: UnitTestAnswer) {
  const place = answers.findIndex(({ wordId }) => wordId === answer.wordId)
  return place < 0 ? [...answers, answer] : answers.map((kept, index) => (index === place ? answer : kept))
}

const PASSING_SCORE = 80

export const judgeReading = (score: number): Verdict => ({ isTrue: score >= PASSING_SCORE ? 1 : 0, score })

/** The answer keeps what was typed, letter for letter. */
export const judgeSpelling = (typed: string, wordName: string): Verdict => ({
  isTrue: isSpelled(typed, wordName) ? 1 : 0,
  userAnswer: typed,
})

export const judgeMeaning = (picked: { flag?: number }): Verdict => ({ isTrue: Number(picked.flag) === 1 ? 1 : 0 })
