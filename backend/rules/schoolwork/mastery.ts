import { sum } from '../sum'
import { seededRandom } from './seededRandom'
import type { Answer } from './exercises'

/** Returns a percentage with one decimal; 0 if `whole` is 0. */
export const percentOf = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : 0)

export function tally(answers: Answer[]) {
  const total = answers.length
  const right = answers.filter(({ isRight }) => isRight).length
  return { total, right, wrong: total - right, rate: percentOf(right, total), seconds: sum(answers.map(({ seconds }) => seconds)) }
}

/** The percentage from which a knowledge point counts as mastered. */
export const MASTERED = 80
const MIN_ANSWERS = 6

/** Returns the share of right answers in whole percent. If there are fewer than six answers, the missing ones count as wrong. */
export const masteryOf = (answers: Answer[]) => Math.floor((tally(answers).right * 100) / Math.max(answers.length, MIN_ANSWERS))

/** The mastery at which each level begins. */
const LEVEL_MINIMUMS = [0, 50, 60, 70, MASTERED, 90]

/** Returns the level, 0 to 5; null without any answer. */
export const levelOf = (answers: Answer[]) =>
  answers.length ? LEVEL_MINIMUMS.findLastIndex((minimum) => masteryOf(answers) >= minimum) : null

/** Returns a simulated accuracy of other children, in percent. It is always the same for the same `seeds`. */
export const rateOfOthers = (...seeds: (string | number)[]) => Math.round(62 + seededRandom(...seeds) * 16)
