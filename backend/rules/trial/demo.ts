import type { Parent } from '../../state'
import { studyDays } from '../ledger'
import { createPaper, handIn } from './papers'
import { finishTrialUnit, trialBook } from './study'

/** Finishes the first unit of the trial lesson, and two of its test papers, on the child's first day of study. */
export function demoTrial(parent: Parent) {
  const [day] = studyDays(parent)
  const unit = trialBook().units[0]!
  finishTrialUnit(parent, unit, 0, day)
  for (const mistakes of [2, 0]) {
    const { paperId, questions } = createPaper(parent, unit)
    const answers = questions.map(({ questionId, options }, index) => {
      const { optionKey, isCorrect } = options.find((option) => option.isCorrect === Number(index >= mistakes))!
      return { questionId, userAnswer: optionKey, isCorrect, timeUsed: 6 }
    })
    handIn(parent, { paperId, answers, useTime: 32 + 9 * mistakes }, day)
  }
}
