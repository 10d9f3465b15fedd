import type { AccuracyComparison, KnowledgePointReport } from '@/api/papers'
import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'

const HIDDEN = { show: false }

/** Width and height of the elements that contain the pie chart and the radar chart, in rpx. */
export const LARGE_CHART_SIZE = 639

export function gaugeOf(rate = 0): ChartOption {
  const width = rpxTopx(24)
  const marks = (length: number, thickness: number, color: string) => ({
    distance: rpxTopx(8),
    length: rpxTopx(length),
    lineStyle: { width: rpxTopx(thickness), color },
  })
  return {
    series: [
      {
        type: 'gauge',
        min: 0,
        max: 100,
        startAngle: 230,
        endAngle: -50,
        radius: '100%',
        splitNumber: 10,
        // With round ends, a bar of length 0 would be visible as a dot.
        progress: { show: rate > 0, roundCap: true, width, itemStyle: { color: '#1472FF' } },
        axisLine: { roundCap: true, lineStyle: { width, color: [[1, '#AECCFF']] } },
        axisTick: { splitNumber: 10, ...marks(10, 2, '#709BCC') },
        splitLine: marks(18, 4, '#8FBBEC'),
        pointer: HIDDEN,
        axisLabel: HIDDEN,
        title: HIDDEN,
        detail: HIDDEN,
        data: [{ value: rate }],
      },
    ],
  }
}

function shorten(name: string) {
  const letters = [...name]
  return letters.length > 4 ? `${letters.slice(0, 4).join('')}..` : name
}

/** Returns a pie chart with the number of the paper's questions on each knowledge point. */
export function pieOf(points: KnowledgePointReport[], colors: string[]): ChartOption {
  return {
    backgroundColor: 'transparent',
    color: colors,
    series: [
      {
        type: 'pie',
        name: '知识点',
        radius: ['10%', '50%'],
        center: ['50%', '30%'],
        // Hides labels that would overlap, in place of moving them. The legend contains all names.
        avoidLabelOverlap: false,
        labelLayout: { hideOverlap: true },
        label: {
          position: 'outside',
          formatter: '{b}({c})',
          color: 'inherit',
          fontSize: rpxTopx(22),
          overflow: 'none',
          distanceToLabelLine: 1,
        },
        labelLine: { show: true, length: rpxTopx(10), length2: rpxTopx(14) },
        data: points.map(({ knowledgeName, questionReportDTOList }, index) => ({
          name: shorten(knowledgeName),
          value: questionReportDTOList.length,
          // Beside the widest part of the ring, a number with two digits doesn't fit on the same line.
          ...(questionReportDTOList.length > 9 && { label: { formatter: '{b}\n({c})' } }),
          // Without this, the library would give slices with the same shortened name the same colour.
          itemStyle: { color: colors[index] },
        })),
      },
    ],
  }
}

export const RADAR_AREAS = [
  { name: '累计正确率', field: 'rateNum', color: 'rgba(89, 150, 255, 0.8)', line: '#5996ff' },
  { name: '本次正确率', field: 'correctRate', color: 'rgba(251, 196, 1, 0.8)', line: '#FBC401' },
] as const

const RADAR = { radius: 0.4, nameGap: 24, fontSize: 22, minAxisCount: 3 }

/**
 * Breaks the name of an axis into lines of equal length, so that it fits between the radar and the edge of its element. `turn` is the
 * direction of the axis: 0 is the top, 0.5 the bottom.
 */
function wrapAxisName(name: string, turn: number) {
  const horizontalShare = Math.abs(Math.sin(2 * Math.PI * turn))
  const distance = (RADAR.radius * LARGE_CHART_SIZE) / 2 + RADAR.nameGap
  const isCentred = horizontalShare < 0.01
  const width = isCentred ? LARGE_CHART_SIZE : LARGE_CHART_SIZE / 2 - distance * horizontalShare
  const { length } = [...name]
  const lines = Math.ceil(length / Math.floor(width / RADAR.fontSize))
  return lines > 1 ? name.match(new RegExp(`.{1,${Math.ceil(length / lines)}}`, 'gu'))!.join('\n') : name
}

export function radarOf(points: KnowledgePointReport[]): ChartOption {
  const axes = Array.from({ length: Math.max(RADAR.minAxisCount, points.length) }, (_, index) => points.at(index))
  return {
    radar: {
      indicator: axes.map((point, index) => ({ name: wrapAxisName(point?.knowledgeName ?? '', index / axes.length), max: 100 })),
      center: ['50%', '29%'],
      radius: `${RADAR.radius * 100}%`,
      shape: 'polygon',
      axisNameGap: rpxTopx(RADAR.nameGap),
      axisName: { color: '#333333', fontSize: rpxTopx(RADAR.fontSize) },
    },
    series: [
      {
        type: 'radar',
        symbolSize: rpxTopx(10),
        data: RADAR_AREAS.map(({ name, field, color, line }) => ({
          name,
          value: axes.map((point) => point?.[field] ?? 0),
          areaStyle: { color, opacity: 1 },
          itemStyle: { color },
          lineStyle: { color: line },
        })),
      },
    ],
  }
}

export const COMPARED_RATES = [
  { field: 'ztRatePercent', color: '#2978FF', caption: '全国正确率' },
  { field: 'provinceRatePercent', color: '#00B57E', caption: '本省正确率' },
  { field: 'cityRatePercent', color: '#FA7D22', caption: '本市正确率' },
  { field: 'selfRatePercent', color: '#5996FF', caption: '我的正确率' },
] as const

const ringOf = (rate: number, color: string): ChartOption => ({
  series: [
    {
      type: 'pie',
      radius: ['50%', '70%'],
      center: ['50%', '40%'],
      itemStyle: { borderRadius: rpxTopx(10), borderWidth: rpxTopx(2), borderColor: '#fff' },
      label: HIDDEN,
      labelLine: HIDDEN,
      data: [
        { value: rate, itemStyle: { color } },
        { value: 100 - rate, itemStyle: { color: '#E5E5E5' } },
      ],
    },
  ],
})

export const ringsOf = (rates: AccuracyComparison) => COMPARED_RATES.map(({ field, color }) => ringOf(rates[field] ?? 0, color))
