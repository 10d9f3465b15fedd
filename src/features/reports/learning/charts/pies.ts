import type { ChartOption } from '@/shared/charts/library'
import { computedStartAngle, rpxTopx } from '@/shared/charts/measures'

export interface PieSlice {
  name: string
  color: string
  value: number
}

/** The border hides the seams between slices. */
const EMPTY = { color: '#E5E5E5', borderColor: '#E5E5E5', borderWidth: 1 }

/** Without any count it is a grey ring, not one of equal shares. */
const pie = (slices: PieSlice[], series: object): ChartOption => ({
  color: slices.map(({ color }) => color),
  series: [
    {
      type: 'pie',
      radius: ['20%', '90%'],
      data: slices.map(({ name, value }) => ({ name, value })),
      itemStyle: slices.some(({ value }) => value) ? {} : EMPTY,
      emptyCircleStyle: EMPTY,
      ...series,
    },
  ],
})

/** Many slices, named by a legend. */
export const plainPie = (slices: PieSlice[]) => pie(slices, { label: { show: false } })

/** Two slices, each with its value over its name. */
export function labelledPie(slices: PieSlice[], { hole = '20%', unit = '' } = {}) {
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
