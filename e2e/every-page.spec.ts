import type { Page, Request } from '@playwright/test'
import { expect, test } from './app'
import { demoVisitor, prepareVisit, routes, visits } from './visit'

/*
 * Opens every page of the route table twice: as the demo parent, with the data and parameters from `visits/`, and on a small phone as a new
 * parent, without parameters. `SHOTS=folder` saves a screenshot of each, and `SCREEN=768x1024` sets another screen size for both.
 */

function screenOf(usual: string) {
  const [width = 0, height = 0] = (process.env.SCREEN ?? usual).split('x').map(Number)
  return { viewport: { width, height } }
}

/** Collects script errors and failed requests. With `logged`, also the errors that the app logs to the console. */
function watchFaults(page: Page, logged: boolean) {
  const faults: string[] = []
  page.on('pageerror', (error) => faults.push(String(error)))
  if (logged) page.on('console', (line) => line.type() === 'error' && faults.push(`${line.text()} ${line.location().url}`))
  page.on('response', (reply) => reply.status() >= 400 && faults.push(`${reply.status()} ${reply.url()}`))
  return faults
}

/** Returns a function that counts the pending requests, except for sounds and videos, which may load as long as they play. */
function watchRequests(page: Page) {
  const open = new Set<Request>()
  page.on('request', (request) => request.resourceType() !== 'media' && open.add(request))
  page.on('requestfinished', (request) => open.delete(request))
  page.on('requestfailed', (request) => open.delete(request))
  return () => open.size
}

/** Returns the faults on the screen: texts like "undefined", missing pictures and elements that are too wide. */
const faultsOnScreen = (page: Page) =>
  page.evaluate(() => [
    ...(document.body.innerText.match(/.{0,20}(undefined|NaN|\[object Object\]).{0,20}/g) ?? []),
    ...[...document.images]
      .filter((picture) => picture.getAttribute('src') && picture.complete && !picture.naturalWidth)
      .map(({ src }) => `no picture: ${src}`),
    ...[document.documentElement, ...document.querySelectorAll('.phone-page, .phone-page > *')]
      .filter((area) => area.scrollWidth > innerWidth + 1)
      .map((area) => `${area.scrollWidth} px wide: ${area.className}`),
  ])

test('finds all routes, and `visits/` contains only existing ones', () => {
  expect(routes).toHaveLength(130)
  expect(routes).toEqual(expect.arrayContaining(Object.keys(visits)))
})

async function expectNoFaults(page: Page, faults: string[], picture: string, open: () => Promise<void>) {
  const countPending = watchRequests(page)
  await open()
  // Some pages send their first request a moment after they show.
  await page.waitForTimeout(600)
  await expect.poll(countPending).toBe(0)
  if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/${picture.replaceAll('/', '_')}.png` })
  expect([...faults, ...(await faultsOnScreen(page))]).toEqual([])
}

/** Returns the red value of a pixel, from 0 to 255. */
async function rednessAt(page: Page, x: number, y: number) {
  const shot = await page.screenshot({ clip: { x, y, width: 1, height: 1 } })
  return page.evaluate(
    async (address) => {
      const pen = document.createElement('canvas').getContext('2d')!
      const picture = Object.assign(new Image(), { src: address })
      await picture.decode()
      pen.drawImage(picture, 0, 0)
      return pen.getImageData(0, 0, 1, 1).data[0]
    },
    `data:image/png;base64,${shot.toString('base64')}`,
  )
}

for (const route of ['pages/me/me', 'check-calendar/index', 'pages/shop/shopIndex', 'pkg-study/record/index', 'pkg-extra/team/stats']) {
  test(`${route} has a blue background behind its white title if no picture loads`, async ({ app, page }) => {
    await page.route('**/*.png', (picture) => picture.abort())
    await app.signIn()
    await expect((await app.open(route)).locator('.page-bar')).toBeVisible()
    expect(await rednessAt(page, 195, 8)).toBeLessThan(60)
  })
}

test.describe('for the demo parent', () => {
  test.use(screenOf('390x844'))
  for (const route of routes) {
    test(`${route} opens without faults`, async ({ app, page }) => {
      const address = await prepareVisit(route, await demoVisitor(app))
      await expectNoFaults(page, watchFaults(page, true), `${route}.demo`, async () => expect(await app.open(address)).toBeVisible())
    })
  }
})

test.describe('for an empty account', () => {
  test.use(screenOf('360x640'))
  for (const route of routes) {
    test(`${route} opens without faults`, async ({ app, page }) => {
      await app.signIn()
      // Pages that need parameters are opened without them here. The server refuses their requests, so errors in the console are allowed.
      await expectNoFaults(page, watchFaults(page, !visits[route]), `${route}.empty`, async () => {
        await app.open(route)
        // A page without content may open another page instead.
        await expect(page.locator('.phone-page:visible')).toBeVisible()
      })
    })
  }
})
