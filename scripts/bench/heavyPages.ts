import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'
import { learner } from '../../e2e/learner'
import { demoVisitor } from '../../e2e/visit'
import type { FormalStudent } from '../../src/api/student'
import { ADDRESS, drawn, HOME, onTop, tap, type SlowPhone } from './slowPhone'

/* The start, and the pages that have most to draw. */

/** A book of 1,000 levels, and how many of them the child has done. */
const LONG_BOOK = 9000
const DONE = 503
const PAPERS = 'pkg-intensive-training/index'
const REPORT = 'pkg-extra/learn-situation/pages/index/index'
/** The demo child's paper of 200 formulas. */
const LONG_PAPER = '分数加减法 口算挑战'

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

export async function measureSchoolwork(phone: SlowPhone) {
  const page = phone.browser
  const { ask } = await demoVisitor(phone)
  const [student] = await ask<FormalStudent[]>('/parent/getStudentByParentId?type=1')
  await phone.store({ MY_COURSE_SELECTED_STUDENT: student })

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
  return { paper, report, chartFrame }
}

export async function measureStudy(phone: SlowPhone) {
  const page = phone.browser
  await phone.signIn(learner(LONG_BOOK, DONE))
  const scripts: string[] = []
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(new URL(response.url()).pathname))
  await page.goto(ADDRESS, { waitUntil: 'commit' })
  const usable = await drawn(page, onTop(HOME, 'button'))
  const bytes = scripts.reduce((sum, path) => sum + gzipSync(readFileSync(`${process.env.DIST ?? 'dist'}${path}`)).length, 0)
  // By the time a parent has looked at the tiles, the phone has come to rest.
  await page.waitForTimeout(6000)

  const opened = await tap(page, onTop(HOME, 'button:has-text("打卡日历")'), onTop('check-calendar/index', 'button'))
  await page.goBack()
  await page.waitForTimeout(500)
  const level = await tap(page, onTop(HOME, 'button:has-text("单词学习")'), onTop('pkg-study/wordlearning/index', '[aria-current=step]'))
  await page.waitForTimeout(1000)
  const frame = await longestFrame(page)
  return { bytes, usable, opened, level, frame }
}
