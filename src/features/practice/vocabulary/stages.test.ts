/*
 * Checks which row and word count a level name leads to, and that the scale matches the level
 * names of the backend.
 */
import { expect, test } from 'vitest'
import { stageNames } from '../../../../backend/content/vocabulary'
import { resultOf, stages } from './stages'

test.each([
  ['三年级上', '小学', '初级', 300],
  ['五年级下', '小学', '中级', 500],
  ['必修2', '高中', '初级', 2500],
  ['英语四级词汇（下）', '四级', '高级', 5500],
  ['英语六级词汇（上）', '六级', '初级', 5500],
  ['雅思词汇下', '雅思/托福', '高级', 10000],
  // Unknown levels.
  ['', '小学', '初级', 0],
  [undefined, '小学', '初级', 0],
  ['幼儿园', '小学', '初级', 0],
])('the level %j is %s %s, %i words', (resultLevel, stage, level, estimate) => {
  const result = resultOf(resultLevel)
  expect([result.row.stage, result.row.level, result.estimate]).toEqual([stage, level, estimate])
})

test('each level that the test can end with has a row of its own', () => {
  // This also fixes the order and the length: the nth name must lead to the nth row.
  expect(stageNames.map((level) => resultOf(level).row)).toEqual(stages)
})
