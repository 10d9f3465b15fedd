import type { ChartOption } from '@/shared/charts/library'
import { scaleForTablet } from '@/shared/screen/system'

const WIDTH = 16
const NAME = '正确率'
const HIDDEN = { show: false }

/** Returns the chart of the accuracy: a ring that is open at the bottom, and filled up to `percent`. */
export function buildAccuracyRingOption(percent: unknown): ChartOption {
  const value = Math.min(Math.max(Number(percent) || 0, 0), 100)
  // The chart library would draw a section of length 0 as a full circle.
  const track = [...(value > 0 ? [[value / 100, '#2982ff']] : []), ...(value < 100 ? [[1, '#f6f6f6']] : [])]
  return {
    animation: true,
    series: [
      {
        type: 'gauge',
        name: NAME,
        startAngle: 240,
        endAngle: -60,
        min: 0,
        max: 100,
        radius: '100%',
        center: ['50%', '50%'],
        axisTick: HIDDEN,
        splitLine: HIDDEN,
        axisLabel: HIDDEN,
        pointer: HIDDEN,
        axisLine: { roundCap: true, lineStyle: { width: scaleForTablet(WIDTH), color: track } },
        progress: { show: true, roundCap: true, width: scaleForTablet(WIDTH), itemStyle: { color: '#1E63FF' } },
        detail: { formatter: '{value}%', fontSize: scaleForTablet(30), fontWeight: 'bold', color: '#23272f', offsetCenter: [0, '-15%'] },
        title: { fontSize: scaleForTablet(14), fontWeight: 500, color: '#5f6775', offsetCenter: [0, '30%'] },
        data: [{ value, name: NAME }],
      },
    ],
  }
}
