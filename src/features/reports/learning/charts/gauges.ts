import type { ChartOption } from '@/shared/charts/library'
import { rpxTopx } from '@/shared/charts/measures'

const HIDDEN = { show: false }
const GAUGE = { type: 'gauge', min: 0, max: 100, pointer: HIDDEN, axisTick: HIDDEN, splitLine: HIDDEN, axisLabel: HIDDEN, detail: HIDDEN }

const line = (width: number, color: string) => ({ lineStyle: { width: rpxTopx(width), color: [[1, color]] } })

/** "85%" → 85. Returns 0 if there is no number. */
export const parsePercent = (text?: string) => Number(String(text ?? '').slice(0, -1)) || 0

/** Returns a ring that is filled clockwise from the top. `value` is the percentage. */
export function returnProgressOption(value: number, color = '#2978FF', trackColor = '#E5E5E5'): ChartOption {
  // At 0, the arc is hidden: its round ends would be visible as a dot.
  const progress = { show: value > 0, roundCap: true, clip: false, width: rpxTopx(10), itemStyle: { color } }
  return {
    series: [{ ...GAUGE, radius: '96%', startAngle: 90, endAngle: -270, axisLine: line(10, trackColor), progress, data: [{ value }] }],
  }
}

/* The gauge for the mastery of the course. Its coloured bands and its outlines are 10 degrees longer than the scale at each end. */

const ACCENT = '#0066d6'
const OUTER = '#8FBBEC'
const INNER = '#AECCFF'
const CAPSULE = 'path://M2.5,0A2.5,2.5 0 0 1 5,2.5V117.5A2.5,2.5 0 0 1 0,117.5V2.5A2.5,2.5 0 0 1 2.5,0Z'
const center = ['50%', '60%']
const SCALE = { ...GAUGE, center, startAngle: 205, endAngle: -25 }
const EXTENDED_SCALE = { ...SCALE, startAngle: 215, endAngle: -35 }

const band = (end: number, ...colors: string[]) => [
  end,
  { type: 'linear', x: 0, y: 0, x2: 1, y2: 1, colorStops: colors.map((color, offset) => ({ offset, color })) },
]
/** Converts a value of `SCALE`, 0 to 100, to its position on `EXTENDED_SCALE`, 0 to 1. */
const toExtendedScale = (value: number) => (230 * (value / 100) + 10) / 250

const ticks = (distance: number, length: number, width: number, color: string) => ({
  splitNumber: 2,
  distance: rpxTopx(distance),
  length: rpxTopx(length),
  lineStyle: { width: rpxTopx(width), color },
})

export function masteryGauge(average: number): ChartOption {
  const bands = [
    band(toExtendedScale(30), '#BCE6E9', '#E7F3F3'),
    band(toExtendedScale(70), '#BFDEF6', '#F5F5F5'),
    band(1, '#F6CB9C', '#F6EFE7'),
  ]
  return {
    series: [
      { ...EXTENDED_SCALE, radius: '100%', axisLine: { lineStyle: { width: rpxTopx(100), color: bands } } },
      {
        ...SCALE,
        radius: '100%',
        axisLine: line(8, OUTER),
        axisTick: ticks(0, 10, 2, OUTER),
        splitLine: ticks(0, 10, 4, OUTER),
        axisLabel: { distance: rpxTopx(22), fontSize: rpxTopx(22), color: '#3d4757' },
      },
      { ...EXTENDED_SCALE, radius: '100%', axisLine: line(8, OUTER) },
      { ...EXTENDED_SCALE, radius: '35%', axisLine: line(6, INNER) },
      {
        ...SCALE,
        radius: '35%',
        axisLine: line(6, INNER),
        axisTick: ticks(-26, 12, 2, INNER),
        splitLine: ticks(-26, 12, 2, INNER),
        pointer: { icon: CAPSULE, width: rpxTopx(4), length: rpxTopx(40), offsetCenter: [0, '-145%'], itemStyle: { color: ACCENT } },
        title: { offsetCenter: [0, '147%'], fontSize: rpxTopx(34), fontWeight: 'bold', color: '#23272f' },
        detail: { formatter: `${average}%`, valueAnimation: true, offsetCenter: [0, 0], fontSize: rpxTopx(30), color: ACCENT },
        data: [{ value: average, name: '课程掌握' }],
      },
    ],
  }
}
