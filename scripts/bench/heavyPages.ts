import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'
import { learner } from '../../e2e/learner'
import { demoVisitor } from '../../e2e/visit'
import type { FormalStudent } from '../../src/api/student'
import { ADDRESS, drawnAt, HOME, measureTap, selectorIn, type SlowPhone } from './slowPhone'

/* Measures the start of the app, and the pages with the most elements. */

/** Id of a book with 1,000 levels. */
const LONG_BOOK = 9000
const FINISHED_LEVELS = 503
const PAPERS = 'pkg-intensive-training/index'
const REPORT = 'pkg-extra/learn-situation/pages/index/index'
/** Title of a paper with 200 formulas. */
const LONG_PAPER = '分数加减法 口算挑战'

/** Scrolls the level map down and up for four seconds. Returns the longest time between two frames. */
const measureMapScrolling = (page: Page) =>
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
    selectorIn('pkg-study/wordlearning/index', '.classics-right'),
  )

/** Scrolls an element from its top to its end. Returns the longest time between two frames. */
const measureScrolling = (page: Page, area: string) =>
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

/** Returns when the last response with data for the learning report had arrived. */
const lastResponseAt = (page: Page) =>
  page.evaluate(() => {
    const responses = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/parent/schedule/'))
    return Math.max(...responses.map(({ startTime, duration }) => startTime + duration))
  })

export async function measureSchoolwork(phone: SlowPhone) {
  const page = phone.browser
  const { ask } = await demoVisitor(phone)
  const [student] = await ask<FormalStudent[]>('/parent/getStudentByParentId?type=1')
  await phone.store({ MY_COURSE_SELECTED_STUDENT: student })

  await page.goto(`${ADDRESS}#/${PAPERS}?isAll=1`)
  await page.waitForTimeout(4000)
  const paper = await measureTap(
    page,
    selectorIn(PAPERS, `article:has-text("${LONG_PAPER}") button:has-text("试卷解析")`),
    selectorIn('pkg-intensive-training/paper-detail', 'section:first-child > article:nth-of-type(2)'),
  )

  await page.goto('about:blank')
  await page.goto(`${ADDRESS}#/${REPORT}?bookId=3101`, { waitUntil: 'commit' })
  const report = (await drawnAt(page, selectorIn(REPORT, '.subject-report'))) - (await lastResponseAt(page))
  await page.waitForTimeout(1000)
  const chartFrame = await measureScrolling(page, selectorIn(REPORT, '#h-root-box-content'))
  return { paper, report, chartFrame }
}

export async function measureStudy(phone: SlowPhone) {
  const page = phone.browser
  await phone.signIn(learner(LONG_BOOK, FINISHED_LEVELS))
  const scripts: string[] = []
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(new URL(response.url()).pathname))
  await page.goto(ADDRESS, { waitUntil: 'commit' })
  const usable = await drawnAt(page, selectorIn(HOME, 'button'))
  const bytes = scripts.reduce((sum, path) => sum + gzipSync(readFileSync(`${process.env.DIST ?? 'dist'}${path}`)).length, 0)
  // After the start, the app goes on loading files in the background. Users tap when that is done.
  await page.waitForTimeout(6000)

  const opened = await measureTap(page, selectorIn(HOME, 'button:has-text("打卡日历")'), selectorIn('check-calendar/index', 'button'))
  await page.goBack()
  await page.waitForTimeout(500)
  const level = await measureTap(
    page,
    selectorIn(HOME, 'button:has-text("单词学习")'),
    selectorIn('pkg-study/wordlearning/index', '[aria-current=step]'),
  )
  await page.waitForTimeout(1000)
  const frame = await measureMapScrolling(page)
  return { bytes, usable, opened, level, frame }
}
