import { spawn } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'
import { learner } from '../e2e/learner'
import type { FormalStudent } from '../src/api/student'

/*
 * Measures the build as a slow phone would run it: Chromium with the processor slowed 4 times.
 * Each figure is the median of several runs.
 */

const PORT = process.env.PORT ?? '5198'
const ADDRESS = `http://localhost:${PORT}/`
const SLOWER = 4
const RUNS = 5
const PATIENCE = 15000
/** A book of 1,000 levels, and how many of them the child has done. */
const LONG_BOOK = 9000
const DONE = 503
const PAPERS = 'pkg-intensive-training/index'
const REPORT = 'pkg-extra/learn-situation/pages/index/index'
/** The demo child's paper of 200 formulas. */
const LONG_PAPER = '分数加减法 口算挑战'

const server = spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts', '--build', '--test'], { env: { ...process.env, PORT } })
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args: ['--no-sandbox'] })

const median = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1]!

async function ask<T>(path: string, data?: object, token = '') {
  const headers = { 'content-type': 'application/json', authorization: token }
  const reply = await fetch(ADDRESS + path, { headers, method: data ? 'POST' : 'GET', body: data && JSON.stringify(data) })
  return (await reply.json()) as T
}

let accounts = 0

/** Opens an account with its questions settled. Gives what its phone has stored, and the way to its endpoints. */
async function signedIn({ profile, ...account }: { profile?: object; demo?: boolean }) {
  const phone = `1370000${String(accounts++).padStart(4, '0')}`
  const seen = { ...profile, viewStatus: 1, cityName: '杭州市', name: '小雨', roleInfoVOList: [{ id: 5, name: '家长' }] }
  const signIns = [new Date().toLocaleDateString('sv')]
  const { token, expiresIn } = await ask<{ token: string; expiresIn: number }>('test/parent', { phone, ...account, signIns, profile: seen })
  const call = async <Data>(path: string, body?: object) => (await ask<{ data: Data }>(`oku-api/parent/${path}`, body, token)).data
  const stored = {
    token: JSON.stringify({ tokenInfo: { token, expiresIn } }),
    user: JSON.stringify({ userInfo: await call('getUserInfo') }),
    accessTokenExpireTime: Date.now() + expiresIn * 1000,
  }
  return { stored, call }
}

/** A phone that has the app already, but has not started it. */
async function phone(stored: object) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })
  await context.addInitScript(
    (entries) => {
      for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value))
    },
    Object.entries({ 'phone:privacy': '1', has_shown_first_dialog: true, ...stored }),
  )
  // The compiler wraps named functions in this helper, which the page lacks.
  await context.addInitScript('globalThis.__name = (named) => named')
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  return { page, devtools, close: () => context.close() }
}

/** The time, in milliseconds since the page began to load, when `selector` stood on the screen. */
const drawn = (page: Page, selector: string) =>
  page.evaluate(
    ([selector, patience]) =>
      new Promise<number>((resolve, reject) => {
        const until = performance.now() + patience
        const looking = setInterval(() => {
          const place = [...document.querySelectorAll(selector)].at(-1)?.getBoundingClientRect()
          const shown = place?.height && place.top >= 0 && place.top < innerHeight
          if (!shown && performance.now() < until) return
          clearInterval(looking)
          if (shown) requestAnimationFrame(() => resolve(performance.now()))
          else reject(new Error(`nothing shows "${selector}"`))
        }, 4)
      }),
    [selector, PATIENCE] as const,
  )

/** Milliseconds from a tap on `target` until `selector` stands on the screen. */
async function tap(page: Page, target: string, selector: string) {
  const tapped = page.evaluate(
    () => new Promise<number>((resolve) => addEventListener('click', () => resolve(performance.now()), { capture: true, once: true })),
  )
  // Both watch from before the tap on, so that asking them costs nothing while the page opens.
  const shown = drawn(page, selector)
  await page.locator(target).last().tap()
  return (await shown) - (await tapped)
}

const onTop = (route: string, element: string) => `.phone-page[data-route="${route}"]:not(.covered) ${element}`

/** Scrolls the map up and down for some seconds; gives the longest time between two frames. */
const longestFrame = (page: Page) =>
  page.evaluate(
    (area) =>
      new Promise<number>((resolve) => {
        const scroller = document.querySelector(area)!
        let last = performance.now()
        const end = last + 4000
        let longest = 0
        requestAnimationFrame(function step(now) {
          longest = Math.max(longest, now - last)
          last = now
          scroller.scrollTop += (now < end - 2000 ? 1 : -1) * (20 + 100 * Math.abs(Math.sin(now / 700)))
          if (now < end) requestAnimationFrame(step)
          else resolve(longest)
        })
      }),
    onTop('pkg-study/wordlearning/index', '.classics-right'),
  )

/** Scrolls an area from its top to its end; gives the longest time between two frames. */
const longestFrameThrough = (page: Page, area: string) =>
  page.evaluate(
    (area) =>
      new Promise<number>((resolve) => {
        const scroller = document.querySelector(area)!
        let last = performance.now()
        let longest = 0
        requestAnimationFrame(function step() {
          longest = Math.max(longest, performance.now() - last)
          last = performance.now()
          const before = scroller.scrollTop
          scroller.scrollTop += 30
          if (scroller.scrollTop > before) requestAnimationFrame(step)
          else resolve(longest)
        })
      }),
    area,
  )

/** When the latest answer about lessons had arrived. */
const lastAnswer = (page: Page) =>
  page.evaluate(() => {
    const answers = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/parent/schedule/'))
    return Math.max(...answers.map(({ startTime, duration }) => startTime + duration))
  })

async function measureSchoolwork() {
  const { stored, call } = await signedIn({ demo: true })
  const [student] = await call<FormalStudent[]>('getStudentByParentId?type=1')
  const { page, close } = await phone({ ...stored, MY_COURSE_SELECTED_STUDENT: student })

  await page.goto(`${ADDRESS}#/${PAPERS}?isAll=1`)
  await page.waitForTimeout(4000)
  const paper = await tap(
    page,
    onTop(PAPERS, `article:has-text("${LONG_PAPER}") button:has-text("试卷解析")`),
    onTop('pkg-intensive-training/paper-detail', 'section:first-child > article:nth-of-type(2)'),
  )

  await page.goto('about:blank')
  await page.goto(`${ADDRESS}#/${REPORT}?bookId=3101`, { waitUntil: 'commit' })
  const report = (await drawn(page, onTop(REPORT, '.subject-report'))) - (await lastAnswer(page))
  await page.waitForTimeout(1000)
  const chartFrame = await longestFrameThrough(page, onTop(REPORT, '#h-root-box-content'))
  await close()
  return { paper, report, chartFrame }
}

async function measureStudy() {
  const { page, devtools, close } = await phone((await signedIn(learner(LONG_BOOK, DONE))).stored)
  const scripts: string[] = []
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(new URL(response.url()).pathname))
  await page.goto(ADDRESS, { waitUntil: 'commit' })
  const usable = await drawn(page, onTop('pages/index/index', 'button'))
  const bytes = scripts.reduce((sum, path) => sum + gzipSync(readFileSync(`dist${path}`)).length, 0)
  // By the time a parent has looked at the tiles, the phone has come to rest.
  await page.waitForTimeout(6000)

  const opened = await tap(page, onTop('pages/index/index', 'button:has-text("打卡日历")'), onTop('check-calendar/index', 'button'))
  await page.goBack()
  await page.waitForTimeout(500)
  const level = await tap(
    page,
    onTop('pages/index/index', 'button:has-text("单词学习")'),
    onTop('pkg-study/wordlearning/index', '[aria-current=step]'),
  )
  await page.waitForTimeout(1000)
  const frame = await longestFrame(page)

  await devtools.send('HeapProfiler.collectGarbage')
  await devtools.send('Performance.enable')
  const { metrics } = await devtools.send('Performance.getMetrics')
  const heap = metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value
  await close()
  return { bytes, usable, opened, level, frame, heap }
}

const measure = async () => ({ ...(await measureStudy()), ...(await measureSchoolwork()) })

async function waitForServer() {
  for (let tries = 0; tries < 100; tries++) {
    if (await fetch(ADDRESS).catch(() => undefined)) return
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  throw new Error('the server did not start')
}

try {
  await waitForServer()
  const runs: Awaited<ReturnType<typeof measure>>[] = []
  for (let run = 0; run < RUNS; run++) runs.push(await measure())
  const of = (figure: keyof (typeof runs)[number]) => median(runs.map((run) => run[figure]))
  const rows: [string, number, string, number?][] = [
    ['JavaScript of the first load, gzip', of('bytes') / 1000, 'kB', 90],
    ['Home tab usable', of('usable'), 'ms', 600],
    ['Tap to the opened page', of('opened'), 'ms', 100],
    ['Level map of 1,000 levels in view', of('level'), 'ms', 300],
    ['Longest frame while it scrolls', of('frame'), 'ms', 50],
    ['Paper of 200 formulas in view', of('paper'), 'ms', 1000],
    ['Learning report after its data', of('report'), 'ms', 1000],
    ['Longest frame through its charts', of('chartFrame'), 'ms', 250],
    ['Memory of the scripts', of('heap') / 1e6, 'MB'],
  ]
  for (const [name, value, unit, goal] of rows) {
    console.log(`${name.padEnd(36)} ${value.toFixed(1).padStart(7)} ${unit}${goal ? `  (to reach: ${goal})` : ''}`)
  }
} finally {
  await browser.close()
  server.kill()
}
