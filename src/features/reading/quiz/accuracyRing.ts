import type { ChartOption } from '@/shared/charts/library'

const WIDTH = 16
const NAME = '正确率'
const HIDDEN = { show: false }

/** An arc, open at the bottom, filled to `percent`. */
export function buildAccuracyRingOption(percent: unknown): ChartOption {
  const value = Math.min(Math.max(Number(percent) || 0, 0), 100)
  const track = [
    [value / 100, '#2982ff'],
    [1, '#f6f6f6'],
  ]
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
        axisLine: { roundCap: true, lineStyle: { width: WIDTH, color: track } },
        progress: { show: true, roundCap: true, width: WIDTH, itemStyle: { color: '#1E63FF' } },
        detail: { formatter: '{value}%', fontSize: 30, fontWeight: 'bold', color: '#23272f', offsetCenter: [0, '-15%'] },
        title: { fontSize: 14, fontWeight: 500, color: '#5f6775', offsetCenter: [0, '30%'] },
        data: [{ value, name: NAME }],
      },
    ],
  }
}
