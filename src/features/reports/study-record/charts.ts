import type { Dayjs } from 'dayjs'
import type { DayCount, DayWordCount } from '@/api/studyCentre'
import type { ChartOption } from '@/shared/charts/library'
import { scaleForTablet } from '@/shared/screen/system'
import { daysOfWeek } from './weeks'

/* The four charts of a week, each from the server's days. */

export type WordTab = 'all' | 'new' | 'review'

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

/** About five steps of a round size. */
export function buildYAxis(values: number[]) {
  const most = Math.max(0, ...values)
  if (!most || !Number.isFinite(most)) return { ...yAxisCommon(), max: 10, interval: 2 }
  const rough = most / 5
  const magnitude = 10 ** Math.floor(Math.log10(rough))
  const interval = ([1, 2, 5].find((step) => rough / magnitude <= step) ?? 10) * magnitude
  return { ...yAxisCommon(), max: Math.ceil(most / interval) * interval, interval }
}

const inOrder = <Day extends { date: string }>(days: Day[]) =>
  days.filter(({ date }) => date).sort((one, other) => (one.date < other.date ? -1 : 1))
const labelsOf = (days: { date: string }[]) => days.map(({ date }) => date.slice(5))
const countsOf = (days: DayCount[]) => days.map(({ count }) => Number(count) || 0)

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
  const days = inOrder(answer)
  const seriesOf = ({ name, color, field }: (typeof WORD_SERIES)[number]) => ({
    name,
    ...bars(
      days.map((day) => day[field] ?? 0),
      color,
    ),
  })
  return chartOf(labelsOf(days), WORD_SERIES.filter(({ tab }) => wordTab === 'all' || wordTab === tab).map(seriesOf))
}

export function buildSentenceOption(answer: DayCount[]) {
  const days = inOrder(answer)
  return chartOf(labelsOf(days), [bars(countsOf(days), '#FF8A3C')])
}

export function buildReadingOption(answer: DayCount[]) {
  const days = inOrder(answer)
  return chartOf(labelsOf(days), [line(countsOf(days), '#00A86B', 'rgba(0,168,107,0.08)')])
}

/** This chart alone shows the days of a week of which nothing is known. */
export function buildTimeOption(answer: DayCount[], monday: Dayjs) {
  const known = inOrder(answer)
  const days = known.length ? known : daysOfWeek(monday).map((date) => ({ date, count: 0 }))
  const labels = days.map(({ date }) => (date.length >= 10 ? date.slice(5, 10) : date))
  return chartOf(labels, [line(countsOf(days), '#FFC700', 'rgba(255,199,0,0.12)')])
}
