/*
 * Tests how a child's place in a trial unit is saved and resumed, and how a paper is marked.
 * `lesson` plays the app: `resume` loads the unit, and `leave` sends the loaded words back with
 * some of them answered. The expected orders and counts rest on the words of the real trial book.
 */
import { expect, test } from 'vitest'
import type { TrialUnitWords } from '@/api/experience'
import { newParent } from '../../state'
import { createPaper, handIn, paperRecords, reportOf } from './papers'
import { finishTrialUnit, resumeTrialUnit, savePlace, trialBook, trialUnits } from './study'

const unit = trialBook().units[0]!

/**
 * `resume` has to run before `leave` has an effect, as it creates the place that `savePlace`
 * updates.
 */
function lesson(studied = unit) {
  const parent = newParent('13700000000')
  const resume = () => resumeTrialUnit(parent, studied)
  /** Saves the place as the app does when the child leaves. `answered` has the indexes of the answered words in the loaded list. */
  function leave({ wordGroupVOS, gindex }: TrialUnitWords, studyType: number, answered: number[]) {
    // The indexes count in the list as loaded, where finished words come first, not in the book's
    // order. Words that were loaded as finished are sent as finished again.
    const entries = wordGroupVOS![gindex - 1]!.wordTestVOList!.map(({ wordId, isFinish }, index) => ({
      ...{ unitId: String(studied.id), wordId, studyType, gindex, useTime: 40 },
      isFinish: isFinish || answered.includes(index) ? (1 as const) : (0 as const),
    }))
    savePlace(parent, entries)
  }
  return { parent, resume, leave }
}

const names = ({ wordGroupVOS }: TrialUnitWords) => wordGroupVOS![0]!.wordTestVOList!.map(({ wordName }) => wordName)

// The book's order is cat, dog, panda, rabbit, elephant. Indexes 1 and 3 finish dog and rabbit, so
// these two move to the front and `rindex` is 2 + 1.
test('finished words come first, whatever their order was, and an empty save changes nothing', () => {
  const { parent, resume, leave } = lesson()
  leave(resume(), 1, [1, 3])
  savePlace(parent, [])
  expect(resume()).toMatchObject({ studyType: 1, gindex: 1, rindex: 3, useTime: 40 })
  expect(names(resume())).toEqual(['dog', 'rabbit', 'cat', 'panda', 'elephant'])
})

// The second save gets the list dog, cat, panda and so on, so index 2 is panda. The first quiz
// save begins a new step, which forgets the cards: only dog counts, then cat joins it from the
// reordered list.
test('the quiz asks for each word once: also for those that were finished on the cards, and not again after a break', () => {
  const { resume, leave } = lesson()
  leave(resume(), 1, [1])
  leave(resume(), 1, [2])
  expect(resume()).toMatchObject({ studyType: 1, rindex: 3 })
  leave(resume(), 2, [0])
  leave(resume(), 2, [1])
  expect(resume()).toMatchObject({ studyType: 2, rindex: 3 })
  expect(names(resume())).toEqual(['cat', 'dog', 'panda', 'rabbit', 'elephant'])
})

// This unit has a single group, so no step follows its quiz. One of the five words is made
// unfinished again, which leaves `rindex` at 4 + 1.
test('the last quiz still has a word to ask if all were answered when the child left', () => {
  const { resume, leave } = lesson()
  leave(resume(), 2, [0, 1, 2, 3, 4])
  expect(resume()).toMatchObject({ studyType: 2, rindex: 5 })
})

// Needs a unit with more than one group. Each new step starts with no finished words, hence
// `rindex` 1.
test('a group whose words are all finished is followed by its quiz, and the quiz by the next group', () => {
  const { resume, leave } = lesson(trialBook().units[2])
  leave(resume(), 1, [0, 1, 2, 3, 4])
  expect(resume()).toMatchObject({ gindex: 1, studyType: 2, rindex: 1 })
  leave(resume(), 2, [0, 1, 2, 3, 4])
  expect(resume()).toMatchObject({ gindex: 2, studyType: 1, rindex: 1 })
})

// The list is loaded before the unit is finished, like a late save from the app. Finishing deletes
// the place, so `savePlace` finds none and returns, and the next `resume` starts afresh.
test('saving the place after a finished unit changes nothing', () => {
  const { parent, resume, leave } = lesson()
  const loaded = resume()
  finishTrialUnit(parent, unit, 90)
  leave(loaded, 2, [0, 1, 2, 3, 4])
  expect(trialUnits(parent).map(({ status }) => status)).toEqual([1, 0, 0])
  expect(resume()).toMatchObject({ studyType: 1, rindex: 1, useTime: 0 })
})

test('a paper is marked by its answers, only once, and only its owner gets the report', () => {
  const { parent } = lesson()
  const { paperId, questions } = createPaper(parent, unit)
  const answers = (right: number) =>
    questions.map(({ questionId, options }, index) => {
      // Picks the right option for the first `right` questions and a wrong one for the others.
      // `isCorrect` is 1 throughout, to show that the server doesn't rely on it.
      const userAnswer = options.find(({ isCorrect }) => isCorrect === Number(index < right))!.optionKey
      return { questionId, userAnswer, isCorrect: 1, timeUsed: 3 }
    })
  handIn(parent, { paperId, useTime: 20, answers: answers(3) })
  // All five are right this time, but the score stays 60 and the time 20, from the first call.
  handIn(parent, { paperId, useTime: 25, answers: answers(5) })
  expect(reportOf(parent, paperId)).toMatchObject({ score: 60, star: 3, correctCount: 3, wrongCount: 2, useTime: 20 })
  expect(paperRecords(parent)).toMatchObject([{ paperId, score: 60 }])
  expect(() => reportOf(lesson().parent, paperId)).toThrow('没有找到')
})
