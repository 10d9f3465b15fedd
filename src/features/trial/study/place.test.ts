/*
 * Checks how a unit's saved place is read from the server's answer and moved forward by entries
 * that the server has not received.
 */
import { expect, test } from 'vitest'
import type { ExperienceWordStudyDTO, TrialWord } from '@/api/experience'
import { withPlace, withUnsentPlace } from './place'

const group = (...ids: number[]) => ({ wordTestVOList: ids.map((wordId) => ({ wordId, isFinish: 0 }) as TrialWord) })
const unit = { studyType: 1, gindex: 1, rindex: 1, useTime: 5, wordGroupVOS: [group(1, 2), group(3, 4, 5)] }

test('a unit goes on where the child has stopped, even if the server has not received that place', () => {
  const row = (wordId: number, isFinish: 0 | 1) => ({ wordId, isFinish, unitId: '7', studyType: 2, gindex: 2, useTime: 90 })
  // Only word 4 is finished. The entries belong to another step than the unit, so its old place
  // adds no words.
  const entries: ExperienceWordStudyDTO[] = [row(3, 0), row(4, 1), row(5, 0)]
  const { unit: resumed, finishedIds } = withUnsentPlace(unit, entries)
  const { wordGroupVOS, ...place } = resumed
  expect(finishedIds).toEqual([4])
  expect(place).toEqual({ studyType: 2, gindex: 2, rindex: 2, useTime: 90 })
  // Word 4 moves to the front, and 3 and 5 keep their order. One finished word makes `rindex` 2.
  expect(wordGroupVOS!.map(({ wordTestVOList }) => wordTestVOList!.map(({ wordId }) => wordId))).toEqual([
    [1, 2],
    [4, 3, 5],
  ])
  // Now the step is the same, so the old `rindex` of 2 marks word 3 as finished. With word 4 that
  // makes two, and `rindex` becomes 3.
  const secondVisit = withUnsentPlace({ ...unit, studyType: 2, gindex: 2, rindex: 2 }, entries)
  expect([secondVisit.unit.rindex, secondVisit.finishedIds]).toEqual([3, [3, 4]])
  expect(withUnsentPlace(unit).unit).toBe(unit)
})

// Null gives the defaults, and numbers sent as text are converted.
test.each([
  [
    { studyType: null, gindex: null, rindex: null },
    { studyType: 1, gindex: 1, rindex: 1, useTime: 0 },
  ],
  [
    { studyType: '2', gindex: '3', rindex: '2', useTime: '90' },
    { studyType: 2, gindex: 3, rindex: 2, useTime: 90 },
  ],
])('of a unit with the answer %j, the place is %j', (answer, place) => {
  expect(withPlace(answer as object)).toEqual(place)
})
