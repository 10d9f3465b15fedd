import type { ChartOption } from '@/shared/charts/library'
import { computedStartAngle, rpxTopx } from '@/shared/charts/measures'

export interface PieSlice {
  name: string
  color: string
  value: number
}

/** The border hides the lines between the grey slices. */
const EMPTY_STYLE = { color: '#E5E5E5', borderColor: '#E5E5E5', borderWidth: 1 }

/** Returns a pie. If all values are 0, the pie is grey: the library would draw slices of equal size in their colours. */
const pie = (slices: PieSlice[], series: object): ChartOption => ({
  color: slices.map(({ color }) => color),
  series: [
    {
      type: 'pie',
      radius: ['20%', '90%'],
      data: slices.map(({ name, value }) => ({ name, value })),
      itemStyle: slices.some(({ value }) => value) ? {} : EMPTY_STYLE,
      emptyCircleStyle: EMPTY_STYLE,
      ...series,
    },
  ],
})

/** Returns a pie without labels, for use with a legend. */
export const plainPie = (slices: PieSlice[]) => pie(slices, { label: { show: false } })

/** Returns a pie of two slices. Each has a label with its value and its name. */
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
