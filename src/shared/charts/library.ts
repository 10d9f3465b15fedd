import type { EChartsCoreOption } from 'echarts/core'

export type ChartOption = EChartsCoreOption

/** The chart library is large. Each part is loaded when the first chart needs it. */
const PARTS = {
  gauge: () => import('./parts/gauge'),
  round: () => import('./parts/round'),
  radar: () => import('./parts/radar'),
  axes: () => import('./parts/axes'),
  notes: () => import('./parts/notes'),
}
type Part = keyof typeof PARTS

const PART_BY_SERIES_TYPE: Record<string, Part> = {
  gauge: 'gauge',
  pie: 'round',
  sunburst: 'round',
  radar: 'radar',
  bar: 'axes',
  line: 'axes',
}
const PART_BY_FIELD: Record<string, Part> = {
  xAxis: 'axes',
  radar: 'radar',
  title: 'notes',
  legend: 'notes',
  tooltip: 'notes',
  graphic: 'notes',
}

/** Returns the parts of the library that a chart needs. An empty `option` needs none. */
export function partsFor(option: ChartOption): Part[] {
  const series = [option.series ?? []].flat() as { type?: string }[]
  const needed = [
    ...series.map(({ type = '' }) => PART_BY_SERIES_TYPE[type]),
    ...Object.keys(PART_BY_FIELD).map((name) => option[name] && PART_BY_FIELD[name]),
  ]
  return (Object.keys(PARTS) as Part[]).filter((part) => needed.includes(part))
}

/** Loads parts of the library. Returns its function `init`, which creates a chart. */
export async function loadLibrary(parts: Part[]) {
  const [{ init, use }, ...loaded] = await Promise.all([import('./parts/core'), ...parts.map((part) => PARTS[part]())])
  for (const part of loaded) use(part.default)
  return init
}

const isRecord = (value: unknown): value is Record<string, unknown> => !!value && typeof value === 'object' && !(value instanceof Date)

export function isDeepEqual(one: unknown, other: unknown): boolean {
  if (!isRecord(one) || !isRecord(other)) return Object.is(one, other)
  const names = Object.keys(one)
  return names.length === Object.keys(other).length && names.every((name) => name in other && isDeepEqual(one[name], other[name]))
}
