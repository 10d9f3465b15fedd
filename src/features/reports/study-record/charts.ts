/*
 * Turns the counts for the days of a week into options for bar and line charts. Each builder drops
 * undated days and sorts the rest, then takes both the labels and the figures from that one sorted
 * list, so that they match by position. `chartOf` joins them with the shared grid and axes and
 * fits the scale to the series it is given, so a hidden series has no influence on it. Sizes pass
 * through `scaleForTablet` whenever an option is built, not once at import.
 */
import type { Dayjs } from 'dayjs'
import type { DayCount, DayWordCount } from '@/api/studyCentre'
import type { ChartOption } from '@/shared/charts/library'
import { scaleForTablet } from '@/shared/screen/system'
import { daysOfWeek } from './weeks'

/* The four charts with the figures for each day of a week. */

export type WordTab = 'all' | 'new' | 'review'

/**
 * `tab` is matched against the selected `WordTab`, and `field` is the property read from each day.
 * The order here is the order of the bars.
 */
export const WORD_SERIES = [
  { tab: 'new', name: '新学', color: '#4C8DFF', field: 'newCount' },
  { tab: 'review', name: '复习', color: '#FFB74D', field: 'reviewCount' },
] as const

type Series = { data: number[] } & Record<string, unknown>

const baseGrid = () => ({ left: scaleForTablet(40), right: scaleForTablet(20), top: scaleForTablet(40), bottom: scaleForTablet(30) })
const axisLabel = () => ({ color: '#666', fontSize: scaleForTablet(10) })
const yAxisCommon = () => ({
  type: 'value',
  min: 0,
  axisLine: { show: false },
  axisTick: { show: false },
  axisLabel: { ...axisLabel(), formatter: '{value}' },
  splitLine: { lineStyle: { type: 'dashed', color: '#eee' } },
})

/** Returns an axis with up to five steps of a round size, such as 10, 20 or 50. */
export function buildYAxis(values: number[]) {
  // The leading 0 covers an empty list, for which `Math.max` would return -Infinity, and lifts a
  // negative maximum to 0.
  const maxValue = Math.max(0, ...values)
  // Without a positive, finite maximum, the logarithm below would give no usable step. The axis
  // then runs from 0 to 10 in steps of 2.
  if (!maxValue || !Number.isFinite(maxValue)) return { ...yAxisCommon(), max: 10, interval: 2 }
  const minInterval = maxValue / 5
  const magnitude = 10 ** Math.floor(Math.log10(minInterval))
  // Rounds the smallest allowed step up to 1, 2, 5 or 10 times a power of ten. For 26, the
  // smallest step is 5.2 and the magnitude 1; 5.2 exceeds 5, so the step is 10 and the axis ends
  // at 30. For 7, it is 1.4, which gives steps of 2 up to 8.
  const interval = ([1, 2, 5].find((step) => minInterval / magnitude <= step) ?? 10) * magnitude
  return { ...yAxisCommon(), max: Math.ceil(maxValue / interval) * interval, interval }
}

/**
 * `filter` returns a new array, so sorting leaves the server's answer untouched. Dates in the form
 * YYYY-MM-DD sort correctly as text.
 */
const sortByDate = <Day extends { date: string }>(days: Day[]) =>
  days.filter(({ date }) => date).sort((one, other) => (one.date < other.date ? -1 : 1))
const labelsOf = (days: { date: string }[]) => days.map(({ date }) => date.slice(5))
/**
 * A missing or non-numeric count becomes 0; as NaN, it would spoil the maximum of the axis.
 */
const countsOf = (days: DayCount[]) => days.map(({ count }) => Number(count) || 0)

/**
 * The scale follows the largest single value, not the sum of a day, because the bars stand side by
 * side.
 */
const chartOf = (labels: string[], series: Series[]): ChartOption => ({
  grid: baseGrid(),
  xAxis: { type: 'category', data: labels, axisLine: { lineStyle: { color: '#ddd' } }, axisLabel: { ...axisLabel(), interval: 0 } },
  yAxis: buildYAxis(series.flatMap(({ data }) => data)),
  series,
})

const bars = (data: number[], color: string) => ({ type: 'bar', data, barWidth: scaleForTablet(18), barGap: 0, itemStyle: { color } })

const line = (data: number[], color: string, area: string) => ({
  type: 'line',
  data,
  smooth: true,
  symbol: 'circle',
  symbolSize: scaleForTablet(5),
  lineStyle: { width: scaleForTablet(2), color },
  itemStyle: { color },
  areaStyle: { color: area },
})

export function buildWordOption(answer: DayWordCount[], wordTab: WordTab) {
  const days = sortByDate(answer)
  const seriesOf = ({ name, color, field }: (typeof WORD_SERIES)[number]) => ({
    name,
    ...bars(
      days.map((day) => day[field] ?? 0),
      color,
    ),
  })
  // With 'all' both series stay. Otherwise one remains, and the axis shrinks to fit it.
  return chartOf(labelsOf(days), WORD_SERIES.filter(({ tab }) => wordTab === 'all' || wordTab === tab).map(seriesOf))
}

export function buildSentenceOption(answer: DayCount[]) {
  const days = sortByDate(answer)
  return chartOf(labelsOf(days), [bars(countsOf(days), '#FF8A3C')])
}

export function buildReadingOption(answer: DayCount[]) {
  const days = sortByDate(answer)
  return chartOf(labelsOf(days), [line(countsOf(days), '#00A86B', 'rgba(0,168,107,0.08)')])
}

/** If the server has no data for the week, this chart shows its days with 0, unlike the other charts, which are empty then. */
export function buildTimeOption(answer: DayCount[], monday: Dayjs) {
  // Decided after undated days are dropped, so an answer with only such days also shows the week
  // with zeros.
  const known = sortByDate(answer)
  const days = known.length ? known : daysOfWeek(monday).map((date) => ({ date, count: 0 }))
  // Cuts off a time that follows the date, and leaves a text shorter than a full date whole, which
  // `labelsOf` would shorten.
  const labels = days.map(({ date }) => (date.length >= 10 ? date.slice(5, 10) : date))
  return chartOf(labels, [line(countsOf(days), '#FFC700', 'rgba(255,199,0,0.12)')])
}
