import { sum } from '../sum'
import { chance } from './chance'
import type { Answer } from './work'

/** With one decimal; 0 of nothing. */
export const percent = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : 0)

export function tally(answers: Answer[]) {
  const total = answers.length
  const right = answers.filter(({ isRight }) => isRight).length
  return { total, right, wrong: total - right, rate: percent(right, total), seconds: sum(answers.map(({ seconds }) => seconds)) }
}

/** Percent from which a point counts as mastered. */
export const MASTERED = 80
const ENOUGH_ANSWERS = 6

/** Whole percent: the share of right answers, but a few answers can't show all of it. */
export const masteryOf = (answers: Answer[]) => Math.floor((tally(answers).right * 100) / Math.max(answers.length, ENOUGH_ANSWERS))

const LEVELS_FROM = [0, 50, 60, 70, MASTERED, 90]

/** 0 to 5; null before the first answer. */
export const levelOf = (answers: Answer[]) => (answers.length ? LEVELS_FROM.findLastIndex((least) => masteryOf(answers) >= least) : null)

/** The percent that other children reach: made up, and steady for the same `causes`. */
export const rateOfOthers = (...causes: (string | number)[]) => Math.round(62 + chance(...causes) * 16)
