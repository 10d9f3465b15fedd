import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'

/** Data of a line chart over days or hours: the colours, names and values of its lines, and the days or hours themselves. */
export interface TrendSeries {
  color: string[]
  typeArr: string[]
  typeData: number[][]
  footerData: string[]
}

/** If there are more points than this, only a part of the chart is visible, and the user can scroll it. */
const MAX_VISIBLE_POINTS = 31
const FADED = { opacity: 0.35 }

/**
 * Returns the visible part of the chart in percent. If it doesn't show all points, it begins with the first one that has a value.
 * Returns undefined if none has.
 */
export function returnStartAndEnd(typeData: number[][]) {
  const points = typeData[0] ?? []
  if (points.length <= MAX_VISIBLE_POINTS) return { start: 0, end: 100 }
  const first = points.findIndex((_, index) => typeData.some((values) => values[index]))
  return first < 0 ? undefined : { start: Math.floor((first * 100) / points.length), end: 100 }
}

/** "2025-12-02" → "2号", "2025-12-02 08" → "02 08". Keeps labels without a hyphen, such as "8时". */
function labelOf(key: string) {
  const last = key.split('-').at(-1)!
  return Number(last) ? `${Number(last)}号` : last
}

const fadingColor = (color?: string) => ({
  type: 'linear',
  ...{ x: 0, y: 0, x2: 0, y2: 1 },
  colorStops: [color, '#FEFEFE'].map((stop, offset) => ({ offset, color: stop })),
})

export function trendLines({ color, typeArr, typeData, footerData }: TrendSeries): ChartOption {
  const shown = returnStartAndEnd(typeData)
  const isAllVisible = shown?.start === 0
  const axisLine = { show: true, lineStyle: { width: rpxTopx(2) } }
  const axisLabel = { fontSize: rpxTopx(16) }
  const zoom = { ...(shown ?? { startValue: 0, endValue: 5 }), zoomLock: true, filterMode: 'empty' }
  return {
    color,
    tooltip: { trigger: 'axis', axisPointer: { type: 'cross' }, confine: true },
    // Leaves space for the slider, which would cover the labels.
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
      // If all points are visible, swipes and the mouse wheel scroll the page instead of the chart. Vertical swipes always do.
      {
        ...zoom,
        type: 'inside',
        disabled: isAllVisible,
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
      areaStyle: { color: fadingColor(color[index]) },
      emphasis: { focus: 'series' },
      blur: { lineStyle: FADED, itemStyle: FADED },
    })),
  }
}
