/*
 * Checks which parts of the chart library an option needs, and when mounted charts are drawn,
 * replaced and removed. Observers, element sizes and animation frames are stubbed, so nothing
 * comes into view or gets painted until the test runs the collected callbacks itself. Each chart
 * is recognised by a text that it leaves in the document.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import { loadLibrary, partsFor, type ChartOption } from './library'
import ReportChart from './ReportChart.vue'

const gauge = (value: number): ChartOption => ({ animation: false, series: [{ type: 'gauge', data: [{ value, name: `at ${value}` }] }] })
const BARS = { animation: false, xAxis: { type: 'category', data: ['Monday'] }, yAxis: {}, series: { type: 'bar', data: [3] } }

// Pie and sunburst share one part, which is listed once. The bars need `axes` both for their
// series and for `xAxis`, and their `series` is a single record instead of a list.
test.each<[ChartOption, string[]]>([
  [{}, []],
  [gauge(1), ['gauge']],
  [BARS, ['axes']],
  [{ legend: {}, series: [{ type: 'pie' }, { type: 'sunburst' }] }, ['round', 'notes']],
])('%j needs the parts %j', (option, parts) => expect(partsFor(option)).toEqual(parts))

let intersectionCallbacks: ((entries: { isIntersecting: boolean }[]) => void)[]
let frames: (() => void)[]

beforeEach(() => {
  intersectionCallbacks = []
  frames = []
  class Observer {
    observe() {}
    disconnect() {}
  }
  class MockIntersectionObserver extends Observer {
    constructor(callback: (typeof intersectionCallbacks)[number]) {
      super()
      intersectionCallbacks.push(callback)
    }
  }
  vi.stubGlobal('ResizeObserver', Observer)
  vi.stubGlobal('IntersectionObserver', MockIntersectionObserver)
  // `push` returns the new length, which is never 0 and so can pass for a frame's handle.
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
  // `splice` empties the queue before painting, so a frame requested by a paint waits for the next
  // call. That is how the test can tell one frame from the next.
  for (const paint of frames.splice(0)) paint()
  await new Promise((resolve) => setTimeout(resolve))
}

test('draws only charts in view, one per frame; a new option replaces a chart, an empty one removes it', { timeout: 40_000 }, async () => {
  // Loaded in advance: Vitest fails if two files that import the library are loaded at the same time.
  await loadLibrary([])
  const options = shallowRef([gauge(1), gauge(2), gauge(3)])
  const root = document.createElement('div')
  const app = createApp(() => options.value.map((option) => h(ReportChart, { option, width: 300, height: 300, label: '' })))
  app.mount(root)
  const drawn = () => root.textContent.match(/at \d|Monday/g)

  // The third chart is never reported as in view, so its text must not appear in any later check.
  for (const callback of intersectionCallbacks.slice(0, 2)) callback([{ isIntersecting: true }])
  // `drawn` returns null as long as no text matches, which keeps the wait going until the first
  // chart is there.
  await vi.waitUntil(() => nextFrame().then(drawn), { timeout: 20_000 })
  expect(drawn()).toHaveLength(1)
  await vi.waitUntil(() => nextFrame().then(() => drawn()?.length === 2), { timeout: 20_000 })
  expect(drawn()).toEqual(['at 1', 'at 2'])

  // The bars take the place of the first gauge and the empty option that of the second, so both
  // earlier texts must be gone.
  options.value = [BARS, {}, gauge(3)]
  await nextTick()
  await vi.waitUntil(() => nextFrame().then(() => drawn()?.includes('Monday')), { timeout: 20_000 })
  expect(drawn()).toEqual(['Monday'])
  app.unmount()
})
