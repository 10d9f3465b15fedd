import type { EChartsCoreOption } from 'echarts/core'

export type ChartOption = EChartsCoreOption

/** The library is large: each part is fetched when the first chart needs it. */
const PARTS = {
  gauge: () => import('./parts/gauge'),
  round: () => import('./parts/round'),
  radar: () => import('./parts/radar'),
  axes: () => import('./parts/axes'),
  notes: () => import('./parts/notes'),
}
type Part = keyof typeof PARTS

const SERIES: Record<string, Part> = { gauge: 'gauge', pie: 'round', sunburst: 'round', radar: 'radar', bar: 'axes', line: 'axes' }
const FIELDS: Record<string, Part> = { xAxis: 'axes', radar: 'radar', title: 'notes', legend: 'notes', tooltip: 'notes', graphic: 'notes' }

/** None for an empty record. */
export function partsFor(option: ChartOption): Part[] {
  const series = [option.series ?? []].flat() as { type?: string }[]
  const needed = [...series.map(({ type = '' }) => SERIES[type]), ...Object.keys(FIELDS).map((name) => option[name] && FIELDS[name])]
  return (Object.keys(PARTS) as Part[]).filter((part) => needed.includes(part))
}

/** Gives the maker of charts, which knows `parts` from now on. */
export async function loadLibrary(parts: Part[]) {
  const [{ init, use }, ...loaded] = await Promise.all([import('./parts/core'), ...parts.map((part) => PARTS[part]())])
  for (const part of loaded) use(part.default)
  return init
}

const isRecord = (value: unknown): value is Record<string, unknown> => !!value && typeof value === 'object' && !(value instanceof Date)

/** Whether two records say the same, at any depth. */
export function isSame(one: unknown, other: unknown): boolean {
  if (!isRecord(one) || !isRecord(other)) return Object.is(one, other)
  const names = Object.keys(one)
  return names.length === Object.keys(other).length && names.every((name) => name in other && isSame(one[name], other[name]))
}
