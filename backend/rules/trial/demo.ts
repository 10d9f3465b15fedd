import type { Parent } from '../../state'
import { studyDays } from '../ledger'
import { handIn, setPaper } from './papers'
import { finishTrialUnit, trialBook } from './study'

/** On the first day of study the child tried the first unit, and took its challenge twice. */
export function demoTrial(parent: Parent) {
  const [day] = studyDays(parent)
  const unit = trialBook().units[0]!
  finishTrialUnit(parent, unit, 0, day)
  for (const mistakes of [2, 0]) {
    const { paperId, questions } = setPaper(parent, unit)
    const answers = questions.map(({ questionId, options }, index) => {
      const { optionKey, isCorrect } = options.find((option) => option.isCorrect === Number(index >= mistakes))!
      return { questionId, userAnswer: optionKey, isCorrect, timeUsed: 6 }
    })
    handIn(parent, { paperId, answers, useTime: 32 + 9 * mistakes }, day)
  }
}
