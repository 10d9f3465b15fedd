import type { ChartOption } from '@/shared/charts/library'
import { computedStartAngle, rpxTopx } from '@/shared/charts/measures'

export interface PieSlice {
  name: string
  color: string
  value: number
}

const pie = (slices: PieSlice[], series: object): ChartOption => ({
  color: slices.map(({ color }) => color),
  series: [{ type: 'pie', radius: ['20%', '90%'], data: slices.map(({ name, value }) => ({ name, value })), ...series }],
})

/** Many slices, named by a legend. Without any count it is a grey ring, not one of equal shares. */
export function plainPie(slices?: PieSlice[]): ChartOption {
  if (!slices) return {}
  return pie(slices.some(({ value }) => value) ? slices : [], { label: { show: false }, emptyCircleStyle: { color: '#E5E5E5' } })
}

/** Two slices, each with its value over its name. */
export function labelledPie(slices: PieSlice[] | undefined, { hole = '20%', unit = '' } = {}): ChartOption {
  if (!slices) return {}
  return pie(slices, {
    radius: [hole, '90%'],
    startAngle: computedStartAngle(slices[0]?.value, slices[1]?.value),
    labelLine: { length: rpxTopx(30), length2: 0 },
    label: {
      formatter: `{value|{c}${unit}}\n\n{name|{b}}`,
      overflow: 'none',
      rich: { value: { fontWeight: 'bold', fontSize: rpxTopx(28), color: '#333333' }, name: { fontSize: rpxTopx(24), color: '#666666' } },
    },
  })
}
