import type { AccuracyComparison, KnowledgePointReport } from '@/api/papers'
import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'

const HIDDEN = { show: false }

/** The side of the pie's and the radar's widget, in design units. */
export const LARGE_CHART = 639

export function rateGauge(rate = 0): ChartOption {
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
        // Round ends would leave a dot of a bar without length.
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

/** How the paper's questions are shared out among its points. */
export function knowledgePie(points: KnowledgePointReport[], colors: string[]): ChartOption {
  return {
    backgroundColor: 'transparent',
    color: colors,
    series: [
      {
        type: 'pie',
        name: '知识点',
        radius: ['10%', '50%'],
        center: ['50%', '30%'],
        // Labels keep their places; one that would lie over another is left to the legend.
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
          // Beside the widest part of the ring there is no room for a second digit.
          ...(questionReportDTOList.length > 9 && { label: { formatter: '{b}\n({c})' } }),
          // The library would give one colour to names that are the same once shortened.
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

const RADAR = { radius: 0.4, nameGap: 24, fontSize: 22, fewestAxes: 3 }

/** Breaks the name of an axis, `turn` of the way round, into even lines that end before the widget's edge. */
function fitBeside(name: string, turn: number) {
  const sideways = Math.abs(Math.sin(2 * Math.PI * turn))
  const reach = (RADAR.radius * LARGE_CHART) / 2 + RADAR.nameGap
  const isCentred = sideways < 0.01
  const room = isCentred ? LARGE_CHART : LARGE_CHART / 2 - reach * sideways
  const { length } = [...name]
  const lines = Math.ceil(length / Math.floor(room / RADAR.fontSize))
  return lines > 1 ? name.match(new RegExp(`.{1,${Math.ceil(length / lines)}}`, 'gu'))!.join('\n') : name
}

export function knowledgeRadar(points: KnowledgePointReport[]): ChartOption {
  const axes = Array.from({ length: Math.max(RADAR.fewestAxes, points.length) }, (_, index) => points.at(index))
  return {
    radar: {
      indicator: axes.map((point, index) => ({ name: fitBeside(point?.knowledgeName ?? '', index / axes.length), max: 100 })),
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

export const COMPARED = [
  { field: 'ztRatePercent', color: '#2978FF', caption: '全国正确率' },
  { field: 'provinceRatePercent', color: '#00B57E', caption: '本省正确率' },
  { field: 'cityRatePercent', color: '#FA7D22', caption: '本市正确率' },
  { field: 'selfRatePercent', color: '#5996FF', caption: '我的正确率' },
] as const

const ring = (rate: number, color: string): ChartOption => ({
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

export const comparisonRings = (rates: AccuracyComparison) => COMPARED.map(({ field, color }) => ring(rates[field] ?? 0, color))
