import type { UnitTestAnswer, UnitTestType } from '@/api/unitTest'
import type { Unit } from '../../content'
import type { Parent } from '../../state'
import { addDays, today } from '../ledger'
import { bookOf, testsPassed } from '../progress'
import { handInTest } from './tests'
import { distinctWordsOf } from './units'

/** The tests taken of each unit. The first dictation is failed, so there is a second one. */
const TESTS: [testType: UnitTestType, missed: number, clock: string][] = [
  [1, 1, '19:05:12'],
  [2, 4, '19:09:47'],
  [2, 1, '19:21:30'],
  [3, 0, '19:25:08'],
]

function answersFor(unit: Unit, missed: number) {
  return distinctWordsOf(unit).map(({ id, name }, index): UnitTestAnswer => {
    const isMissed = index % 3 === 1 && index < 3 * missed
    if (isMissed) return { wordId: id, isTrue: 0, score: 48 + index, userAnswer: name.slice(0, -1) }
    return { wordId: id, isTrue: 1, score: 100 - ((index * 3) % 10), userAnswer: name }
  })
}

/** Adds records of the tests that the child has passed in the current book. */
export function demoUnitTests(parent: Parent) {
  const book = bookOf(parent.bookId)
  const tested = book.units.filter(({ id }) => testsPassed(parent, book.id, id))
  for (const [index, unit] of tested.entries()) {
    const day = addDays(today(), 2 * (index - tested.length))
    for (const [testType, missed, clock] of TESTS) {
      handInTest(parent, unit, { testType, useTime: 70 + 23 * testType + 9 * missed, answers: answersFor(unit, missed) }, day)
      parent.unitTests.at(-1)!.time = `${day} ${clock}`
    }
  }
}
