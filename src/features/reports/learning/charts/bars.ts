import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'

export interface BarSeries {
  name: string
  color: string
  /** The names of the knowledge points. */
  lable: string[]
  data: number[]
}

/* In design units. */
const MIN_ROW_HEIGHT = 50
const LINE_HEIGHT = 24

/** Returns a chart with the right and wrong answers for each knowledge point. `tagetHeight` is the height of its rows in design units. */
export function knowledgeBars(series: BarSeries[]): ChartOption & { tagetHeight: number } {
  const names = series[0]!.lable.map((name) => name.match(/.{1,5}/gu) ?? [])
  const text = { color: '#666666', fontSize: rpxTopx(22) }
  return {
    // Names of three or more lines need higher rows.
    tagetHeight: names.length * Math.max(MIN_ROW_HEIGHT, ...names.map((lines) => lines.length * LINE_HEIGHT)),
    color: series.map(({ color }) => color),
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, confine: true },
    grid: { top: '0%', left: '0%', right: '4%', bottom: '3%', containLabel: true },
    xAxis: { type: 'value', boundaryGap: [0, 0.01], minInterval: 1, axisLabel: { ...text, hideOverlap: true } },
    yAxis: { type: 'category', data: names.map((lines) => lines.join('\n')), axisLabel: { ...text, interval: 0, lineHeight: rpxTopx(22) } },
    series: series.map(({ name, data }) => ({ type: 'bar', name, data })),
  }
}
