import { spawn } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'

/*
 * Measures the build as a slow phone would run it: Chromium with the processor slowed 4 times.
 * Each time is the median of several runs.
 */

const PORT = process.env.PORT ?? '5198'
const ADDRESS = `http://localhost:${PORT}/`
const SLOWER = 4
const RUNS = 5

const server = spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts', '--build', '--test'], { env: { ...process.env, PORT } })
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args: ['--no-sandbox'] })

const median = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1]!

/** A phone that has the app already, but has not started it. */
async function phone() {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })
  await context.addInitScript(() => {
    localStorage.setItem('phone:privacy', '"1"')
    localStorage.setItem('has_shown_first_dialog', 'true')
  })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  return { page, devtools, close: () => context.close() }
}

/** Milliseconds since the page began to load until `selector` has been drawn. */
const drawn = (page: Page, selector: string) =>
  page.evaluate(
    (selector) =>
      new Promise<number>((resolve) => {
        const looking = setInterval(() => {
          if (!document.querySelector(selector)) return
          clearInterval(looking)
          requestAnimationFrame(() => resolve(performance.now()))
        }, 4)
      }),
    selector,
  )

/** Milliseconds from a tap on `target` until the page of `route` has been drawn. */
async function tapToPage(page: Page, target: string, route: string) {
  await page.evaluate(() =>
    addEventListener('click', () => Object.assign(window, { tapped: performance.now() }), { capture: true, once: true }),
  )
  await page.locator(target).first().tap()
  const shown = await drawn(page, `.phone-page[data-route="${route}"]:not([style*="display: none"]) .page-scroller > *`)
  return shown - (await page.evaluate(() => (window as unknown as { tapped: number }).tapped))
}

async function measureStart() {
  const { page, devtools, close } = await phone()
  const scripts: string[] = []
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(new URL(response.url()).pathname))
  await page.goto(ADDRESS, { waitUntil: 'commit' })
  const usable = await drawn(page, '.phone-page[data-route="pages/index/index"] .page-scroller > *')
  await page.waitForLoadState('networkidle')
  const bytes = scripts.reduce((sum, path) => sum + gzipSync(readFileSync(`dist${path}`)).length, 0)
  const tap = await tapToPage(page, '.tab-bar button:nth-child(4)', 'pages/me/me')
  await devtools.send('HeapProfiler.collectGarbage')
  const { metrics } = await devtools.send('Performance.enable').then(() => devtools.send('Performance.getMetrics'))
  const heap = metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value
  await close()
  return { bytes, usable, tap, heap }
}

async function waitForServer() {
  for (let tries = 0; tries < 100; tries++) {
    if (await fetch(ADDRESS).catch(() => undefined)) return
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  throw new Error('the server did not start')
}

try {
  await waitForServer()
  const runs = []
  for (let run = 0; run < RUNS; run++) runs.push(await measureStart())
  const rows: [string, number, string, number?][] = [
    ['JavaScript of the first load, gzip', median(runs.map(({ bytes }) => bytes)) / 1000, 'kB', 110],
    ['Home tab usable', median(runs.map(({ usable }) => usable)), 'ms', 600],
    ['Tap to the opened page', median(runs.map(({ tap }) => tap)), 'ms', 100],
    ['Memory, scripts', median(runs.map(({ heap }) => heap)) / 1e6, 'MB'],
  ]
  for (const [name, value, unit, goal] of rows) {
    console.log(`${name.padEnd(36)} ${value.toFixed(1).padStart(7)} ${unit}${goal ? `  (to reach: ${goal})` : ''}`)
  }
} finally {
  await browser.close()
  server.kill()
}
