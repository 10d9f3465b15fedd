/*
 * Checks the charts, figures and study plan of a report, which are computed by plain functions
 * from the knowledge points that `point` builds. Nothing is mocked and no state is shared, so the
 * tests can run in any order. The charts are compared with `toMatchObject`, so options that a test
 * doesn't mention, such as sizes, can change without breaking it.
 */
import { expect, test } from 'vitest'
import type { KnowledgePointReport } from '@/api/papers'
import { gaugeOf, pieOf, radarOf, ringsOf } from './charts'
import { formatSecondsToTime, getDifficultyLevel, getMasteryStatus, getStarCount } from './figures'
import { studyPlanOf, type StudyPlanItem } from './plan'

/**
 * The minutes are distinct powers of two, so a total shows which steps were added: 14 is 2 + 4 +
 * 8, without `jc`. A rate of 50 puts the point in `unmasteredList` unless a test overrides it.
 */
const point = (fields: Partial<KnowledgePointReport>): KnowledgePointReport => ({
  ...{ knowledgeName: '分数', questionReportDTOList: [1], correctRate: 50, difficultLevelRate: 3 },
  ...{ jc: 1, lt: 2, st: 4, cor: 8, type: 1 },
  ...fields,
})

// Fractions are cut off, missing and negative values count as 0, and the hours may have more than
// two digits.
test.each([
  [3725, '01:02:05'],
  ['12.9', '00:00:12'],
  [undefined, '00:00:00'],
  [-5, '00:00:00'],
  [360000, '100:00:00'],
])('%s seconds are %s', (seconds, time) => expect(formatSecondsToTime(seconds)).toBe(time))

// The limits 2.5 and 3.5 belong to the higher level. "hard" becomes NaN, which fails the range
// check like 0 and 6.
test.each([
  [1, '简单', 1],
  ['2.5', '中等', 2],
  [3.5, '困难', 3],
  [5, '困难', 3],
  [0, '—', 0],
  [6, '—', 0],
  ['hard', '—', 0],
])('a difficulty of %s is %s', (score, word, stars) => expect([getDifficultyLevel(score), getStarCount(score)]).toEqual([word, stars]))

// The rates lie at the limits, where advice and plan differ: 60 already has the milder advice but
// is still unmastered, and 80 is in no list although its advice changes only at 90.
test.each([
  [59, '急需提升', ['unmasteredList']],
  [60, '建议提升', ['unmasteredList']],
  [79.5, '建议提升', ['pendingList']],
  [80, '建议提升', []],
  [90, '你真棒,已掌握!', []],
  [120, '—', []],
])('a knowledge point at %d percent has the advice %s and is in %j', (correctRate, advice, lists) => {
  const plan = studyPlanOf({ isChinese: false, knowledgeHomeworkVOList: [point({ correctRate })], studentKnowledgeBookVOList: [] })
  expect(getMasteryStatus(correctRate)).toBe(advice)
  // `flatMap` drops the empty arrays, so only the names of filled lists remain.
  expect(Object.entries(plan).flatMap(([name, items]) => (items.length ? name : []))).toEqual(lists)
})

// Type 0 renames the last step but keeps its minutes. The short Chinese plan has no `st`, hence 1
// + 2 + 8 = 11.
test.each([
  [false, 1, '2例题学习 4随堂练习 8真题题库 = 14', '1基础强化 2例题学习 4随堂练习 8自主练习 = 15'],
  [false, 0, '2例题学习 4随堂练习 8错题集 = 14', '1基础强化 2例题学习 4随堂练习 8错题集 = 15'],
  [true, 1, '1积累运用 2阅读鉴赏 8自主练习 = 11', '1课文学习 2基础知识 4阅读鉴赏 8自主练习 = 15'],
])('the steps of a plan (Chinese: %s, type %d)', (isChinese, type, short, full) => {
  const describeItem = ({ steps, totalTime }: StudyPlanItem) => `${steps.map(({ time, desc }) => time + desc).join(' ')} = ${totalTime}`
  // The rates 70 and 50 fill one list each. The 100 shows that `otherList` ignores the rate.
  const plan = studyPlanOf({
    isChinese,
    knowledgeHomeworkVOList: [point({ type, correctRate: 70 }), point({ type })],
    studentKnowledgeBookVOList: [point({ type, correctRate: 100 })],
  })
  expect([...plan.pendingList, ...plan.unmasteredList, ...plan.otherList].map(describeItem)).toEqual([short, full, full])
})

// The first two names are equal once they are cut to four letters, so only the index can tell
// their colours apart. The third has exactly four letters and stays whole.
test('the pie counts questions under short names, each slice in its own colour', () => {
  const points = [
    point({ knowledgeName: '分数加减法' }),
    point({ knowledgeName: '分数加减混合' }),
    point({ knowledgeName: '分数加减', questionReportDTOList: [1, 2] }),
  ]
  const data = [
    { name: '分数加减..', value: 1, itemStyle: { color: 'red' } },
    { name: '分数加减..', value: 1, itemStyle: { color: 'green' } },
    { name: '分数加减', value: 2, itemStyle: { color: 'blue' } },
  ]
  expect(pieOf(points, ['red', 'green', 'blue'])).toMatchObject({ series: [{ data }] })
})

// A rate of null and the axis added to reach three both count as 0. The first row of values is
// `rateNum`, the second `correctRate`.
test('the radar has at least three axes', () => {
  expect(radarOf([point({ rateNum: 70 }), point({ knowledgeName: '小数', rateNum: null })])).toMatchObject({
    radar: { indicator: [{ name: '分数' }, { name: '小数' }, { name: '', max: 100 }] },
    series: [{ data: [{ value: [70, 0, 0] }, { value: [50, 50, 0] }] }],
  })
})

// At the sides, 639 / 2 - 151.8 = 167.7 rpx remain, which is 7 letters of 22 rpx. Ten letters thus
// need two lines of five. At the top and bottom, 29 letters fit.
test('long names are broken into lines only at the left and right of the radar', () => {
  const [whole, broken] = [{ name: '二元一次方程组的解法' }, { name: '二元一次方\n程组的解法' }]
  const points = Array.from({ length: 4 }, () => point({ knowledgeName: whole.name }))
  expect(radarOf(points)).toMatchObject({ radar: { indicator: [whole, broken, whole, broken] } })
})

test('gauge and rings are filled to their rate, and empty without one', () => {
  expect(gaugeOf(62.5)).toMatchObject({ series: [{ progress: { show: true }, data: [{ value: 62.5 }] }] })
  expect(gaugeOf(0)).toMatchObject({ series: [{ progress: { show: false } }] })
  const filled = (rate: number) => ({ series: [{ data: [{ value: rate }, { value: 100 - rate }] }] })
  // The rate of the province is absent and that of the city null: both give an empty ring, so
  // there are four rings in any case.
  expect(ringsOf({ ztRatePercent: 75, cityRatePercent: null, selfRatePercent: 40 })).toMatchObject([75, 0, 0, 40].map(filled))
})
