import { expect, test } from 'vitest'
import type { ExperienceWordStudyDTO, TrialWord } from '@/api/experience'
import { resumedAt } from './place'

const group = (...ids: number[]) => ({ wordTestVOList: ids.map((wordId) => ({ wordId, isFinish: 0 }) as TrialWord) })
const unit = { studyType: 1, gindex: 1, rindex: 1, useTime: 5, wordGroupVOS: [group(1, 2), group(3, 4, 5)] }

test('a unit goes on where it was left, also when the server has not heard of it', () => {
  const row = (wordId: number, isFinish: 0 | 1) => ({ wordId, isFinish, unitId: '7', studyType: 2, gindex: 2, useTime: 90 })
  const left: ExperienceWordStudyDTO[] = [row(3, 0), row(4, 1), row(5, 0)]
  const { wordGroupVOS, ...place } = resumedAt(unit, left)
  expect(place).toEqual({ studyType: 2, gindex: 2, rindex: 2, useTime: 90 })
  expect(wordGroupVOS!.map(({ wordTestVOList }) => wordTestVOList!.map(({ wordId }) => wordId))).toEqual([
    [1, 2],
    [4, 3, 5],
  ])
  expect([resumedAt(unit), resumedAt(unit, [])]).toEqual([unit, unit])
})
