import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import { loadLibrary, partsFor, type ChartOption } from './library'
import ReportChart from './ReportChart.vue'

const gauge = (value: number): ChartOption => ({ animation: false, series: [{ type: 'gauge', data: [{ value, name: `at ${value}` }] }] })
const BARS = { animation: false, xAxis: { type: 'category', data: ['Monday'] }, yAxis: {}, series: { type: 'bar', data: [3] } }

test.each<[ChartOption, string[]]>([
  [{}, []],
  [gauge(1), ['gauge']],
  [BARS, ['axes']],
  [{ legend: {}, series: [{ type: 'pie' }, { type: 'sunburst' }] }, ['round', 'notes']],
])('%j needs %j', (option, parts) => expect(partsFor(option)).toEqual(parts))

let sights: ((entries: { isIntersecting: boolean }[]) => void)[]
let frames: (() => void)[]

beforeEach(() => {
  sights = []
  frames = []
  class Observer {
    observe() {}
    disconnect() {}
  }
  class SightObserver extends Observer {
    constructor(tell: (typeof sights)[number]) {
      super()
      sights.push(tell)
    }
  }
  vi.stubGlobal('ResizeObserver', Observer)
  vi.stubGlobal('IntersectionObserver', SightObserver)
  vi.stubGlobal('requestAnimationFrame', (paint: () => void) => frames.push(paint))
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null)
  for (const side of ['clientWidth', 'clientHeight'] as const) vi.spyOn(Element.prototype, side, 'get').mockReturnValue(300)
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

async function nextFrame() {
  await vi.waitUntil(() => frames.length, { timeout: 20_000 })
  for (const paint of frames.splice(0)) paint()
  await new Promise((resolve) => setTimeout(resolve))
}

test('only charts in view are drawn, one a frame; a new record replaces a chart, an empty one erases it', { timeout: 40_000 }, async () => {
  // First by itself: Vitest's worker fails to load two files at a time that both bring it in.
  await loadLibrary([])
  const options = shallowRef([gauge(1), gauge(2), gauge(3)])
  const root = document.createElement('div')
  const app = createApp(() => options.value.map((option) => h(ReportChart, { option, width: 300, height: 300, label: '' })))
  app.mount(root)
  const drawn = () => root.textContent.match(/at \d|Monday/g)

  for (const tell of sights.slice(0, 2)) tell([{ isIntersecting: true }])
  await vi.waitUntil(() => nextFrame().then(drawn), { timeout: 20_000 })
  expect(drawn()).toHaveLength(1)
  await vi.waitUntil(() => nextFrame().then(() => drawn()?.length === 2), { timeout: 20_000 })
  expect(drawn()).toEqual(['at 1', 'at 2'])

  options.value = [BARS, {}, gauge(3)]
  await nextTick()
  await vi.waitUntil(() => nextFrame().then(() => drawn()?.includes('Monday')), { timeout: 20_000 })
  expect(drawn()).toEqual(['Monday'])
  app.unmount()
})
