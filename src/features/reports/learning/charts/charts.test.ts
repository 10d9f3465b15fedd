/*
 * Checks the chart builders through the option objects they return, without drawing anything. Most
 * expectations are partial matches that pin only the listed fields, so other styling can change
 * freely. The inputs sit mainly on limits: zero counts, missing values and the largest number of
 * points that fits.
 */
import { expect, test } from 'vitest'
import type { PractisedPoint } from '@/api/learningReport'
import { getColor } from '../subject/levels'
import { knowledgeBars } from './bars'
import { masteryGauge, parsePercent, returnProgressOption } from './gauges'
import { labelledPie, plainPie } from './pies'
import { formatStudyTime, knowledgeSunburst } from './sunburst'
import { returnStartAndEnd, trendLines } from './trend'

// Seconds are written even if they are 0, whereas zero minutes vanish: 3600 has no minutes part.
test.each([
  [3725, '01时 02分05秒'],
  [3600, '01时 00秒'],
  ['60', '01分00秒'],
  [undefined, '00秒'],
])('%s seconds read %s', (seconds, text) => expect(formatStudyTime(seconds)).toBe(text))

test('a rate on the boundary between two bands has the colour of the higher one', () =>
  expect([59.9, 60, 70, 80, 90].map((rate) => getColor(rate, false))).toEqual(['#00D8D2', '#6ce8a8', '#6fcf3e', '#FF7B00', '#8519FC']))

// 2 right of 3 is cut to 66.6%, not rounded to 66.7%. No answers at all count as 0%.
test.each([
  [false, ['#00D8D2', '#6ce8a8', '#FF7B00']],
  [true, ['rgb(84 218 167)', 'rgb(80 121 239)', 'rgb(80 121 239)']],
])('from the centre outwards: accuracy before and after study, knowledge point, time (arts: %s)', (isArtTag, colors) => {
  const point = {
    knowledgeName: '周长',
    lv: 3,
    correctNum: 2,
    mistakeNum: 1,
    beCorrectNum: 0,
    beMistakeNum: 0,
    allTimes: 9,
  } as PractisedPoint
  // The name occurs twice, and the later entry wins: 65 seconds, which also take precedence over
  // the 9 in the point itself.
  const knowListVos = [1, 65].map((allTimes) => ({ knowledgeName: '周长', allTimes }))
  const names = ['0%', '66.6%', '周长']
  // Builds the branch from the outside in: the time is the leaf, and each step wraps it in the
  // next ring, ending with the accuracy before study.
  const data = names.reduceRight<object[]>(
    (children, name, ring) => [{ name, itemStyle: { color: colors[ring] }, children }],
    [{ name: '01分05秒' }],
  )
  expect(knowledgeSunburst({ studentKnowledgeDaysVOList: [point], knowListVos }, isArtTag)).toMatchObject({ series: [{ data }] })
})

// 31 points still fit. With 40 points and the first value at 10, the start is 10 * 100 / 40 = 25;
// 31 of 32 gives 96.875, cut to 96.
test.each([
  [31, 20, { start: 0, end: 100 }],
  [40, 10, { start: 25, end: 100 }],
  [32, 31, { start: 96, end: 100 }],
  [40, -1, undefined],
])('of %d points with the first activity at %d, this part is visible: %j', (length, active, shown) => {
  const values = (at: number) => Array.from({ length }, (_, index) => Number(index === at))
  // The first line is all zeros, so the start must be found by looking at the other line too.
  expect(returnStartAndEnd([values(-1), values(active)])).toEqual(shown)
})

test('a trend labels days by their number, hours by day and hour, and keeps labels without a hyphen', () => {
  const footerData = ['2025-12-02', '2025-12-20 00', '2025-12-20 19', '次日0时']
  expect(trendLines({ color: ['#111111'], typeArr: ['错题数'], typeData: [[1, 2, 3, 4]], footerData })).toMatchObject({
    xAxis: { data: ['2号', '20 00', '20 19', '次日0时'] },
    series: [{ name: '错题数', data: [1, 2, 3, 4] }],
  })
})

test('long names of bars are broken, and the height depends on the rows', () => {
  const bars = (lable: string[]) => knowledgeBars([{ name: '', color: '', lable, data: [] }])
  // Seven characters make two lines of 24, which is below the minimum of 50, so 20 rows take 1000.
  expect([0, 20].map((count) => bars(Array<string>(count).fill('多位数乘一位数')).tagetHeight)).toEqual([0, 1000])
  // The longer name breaks into three lines, 72 units, and this height applies to both rows: 144.
  expect(bars(['两位数乘两位数的笔算乘法', '周长'])).toMatchObject({
    tagetHeight: 144,
    yAxis: { data: ['两位数乘两\n位数的笔算\n乘法', '周长'] },
  })
})

test('a labelled pie has its first slice at the right; a pie without counts is grey', () => {
  const slices = (...values: number[]) => values.map((value) => ({ name: '', color: '', value }))
  // 3 of 4 is an arc of 270 degrees; starting at 135, it is centred on the right.
  expect(labelledPie(slices(3, 1))).toMatchObject({ series: [{ startAngle: 135 }] })
  for (const pieOf of [plainPie, labelledPie]) {
    expect(pieOf(slices(0, 2))).not.toMatchObject({ series: [{ itemStyle: { color: '#E5E5E5' } }] })
    expect(pieOf(slices(0, 0))).toMatchObject({ series: [{ itemStyle: { color: '#E5E5E5' }, data: [{ value: 0 }, { value: 0 }] }] })
  }
})

test('gauges show their value, also 0', () => {
  expect(['87.5%', '', undefined].map(parsePercent)).toEqual([87.5, 0, 0])
  expect(returnProgressOption(0)).toMatchObject({ series: [{ progress: { show: false } }] })
  // The value belongs to the fifth series; the four before it draw bands and outlines.
  expect(masteryGauge(0)).toMatchObject({ series: [{}, {}, {}, {}, { detail: { formatter: '0%' }, data: [{ value: 0 }] }] })
})

test('without practice no sunburst is drawn', () => expect(knowledgeSunburst({ studentKnowledgeDaysVOList: [] }, false)).toEqual({}))
