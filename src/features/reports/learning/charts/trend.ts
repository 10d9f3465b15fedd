import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'

/** Lines over days or hours: a colour, a name and the values of each, and the keys of the points. */
export interface TrendSeries {
  color: string[]
  typeArr: string[]
  typeData: number[][]
  footerData: string[]
}

const MONTH = 31
const FADED = { opacity: 0.35 }

/** The part that is shown, in percent: a month whole, a longer time from its first activity. Nothing without any. */
export function returnStartAndEnd(typeData: number[][]) {
  const points = typeData[0] ?? []
  if (points.length <= MONTH) return { start: 0, end: 100 }
  const first = points.findIndex((_, index) => typeData.some((values) => values[index]))
  return first < 0 ? undefined : { start: Math.floor((first * 100) / points.length), end: 100 }
}

/** A day reads "2号"; an hour of a day, "2025-12-02 08", reads "8时". */
function labelOf(key: string) {
  const hour = / (\d\d?)$/.exec(key)?.[1]
  if (hour) return `${Number(hour)}时`
  const last = key.split('-').at(-1)!
  return Number(last) ? `${Number(last)}号` : last
}

const fading = (color?: string) => ({
  type: 'linear',
  ...{ x: 0, y: 0, x2: 0, y2: 1 },
  colorStops: [color, '#FEFEFE'].map((stop, offset) => ({ offset, color: stop })),
})

export function trendLines({ color, typeArr, typeData, footerData }: TrendSeries): ChartOption {
  const shown = returnStartAndEnd(typeData)
  const isWhole = shown?.start === 0
  const axisLine = { show: true, lineStyle: { width: rpxTopx(2) } }
  const axisLabel = { fontSize: rpxTopx(16) }
  const zoom = { ...(shown ?? { startValue: 0, endValue: 5 }), zoomLock: true, filterMode: 'empty' }
  return {
    color,
    tooltip: { trigger: 'axis', axisPointer: { type: 'cross' }, confine: true },
    // The labels stay above the slider, which would strike them through.
    grid: { top: '10%', left: '0%', right: '2%', bottom: 10, containLabel: true },
    xAxis: {
      type: 'category',
      boundaryGap: false,
      data: footerData.map(labelOf),
      axisLine,
      axisLabel: { ...axisLabel, alignMaxLabel: 'right' },
    },
    yAxis: {
      type: 'value',
      name: '题数',
      nameGap: rpxTopx(18),
      nameTextStyle: { fontSize: rpxTopx(18) },
      minInterval: 1,
      axisPointer: { label: { precision: 0 } },
      axisLine,
      axisLabel,
      splitLine: { lineStyle: { type: 'dashed' } },
    },
    dataZoom: [
      {
        ...zoom,
        type: 'slider',
        left: 'center',
        width: '100%',
        height: 1,
        bottom: 3,
        handleSize: 0,
        showDetail: false,
        showDataShadow: false,
        brushSelect: false,
      },
      // With nothing to move, finger and wheel are left to the page; a finger that moves up or down always is.
      {
        ...zoom,
        type: 'inside',
        disabled: isWhole,
        zoomOnMouseWheel: false,
        moveOnMouseMove: true,
        moveOnMouseWheel: true,
        preventDefaultMouseMove: false,
      },
    ],
    series: typeArr.map((name, index) => ({
      type: 'line',
      name,
      data: typeData[index],
      areaStyle: { color: fading(color[index]) },
      emphasis: { focus: 'series' },
      blur: { lineStyle: FADED, itemStyle: FADED },
    })),
  }
}
