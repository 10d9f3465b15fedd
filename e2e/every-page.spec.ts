import type { Page, Request } from '@playwright/test'
import { expect, test } from './app'
import { demoVisitor, prepareVisit, routes, visits } from './visit'

/*
 * Every page of the route table, opened twice: by the demo parent with what it needs, which stands in `visits/`,
 * and on a small phone by a parent who has nothing yet, at its bare address.
 * With `SHOTS=folder` each leaves its picture there; `SCREEN=768x1024` chooses another screen for both.
 */

function screenOf(usual: string) {
  const [width = 0, height = 0] = (process.env.SCREEN ?? usual).split('x').map(Number)
  return { viewport: { width, height } }
}

/** Collects script errors, and pictures and sounds that did not come; with `logged`, the failures that the app writes down, too. */
function watchFaults(page: Page, logged: boolean) {
  const faults: string[] = []
  page.on('pageerror', (error) => faults.push(String(error)))
  if (logged) page.on('console', (line) => line.type() === 'error' && faults.push(`${line.text()} ${line.location().url}`))
  page.on('response', (reply) => reply.status() >= 400 && faults.push(`${reply.status()} ${reply.url()}`))
  return faults
}

/** Tells how many answers and pictures are still on their way. Sounds and videos may load for as long as they play. */
function watchRequests(page: Page) {
  const open = new Set<Request>()
  page.on('request', (request) => request.resourceType() !== 'media' && open.add(request))
  page.on('requestfinished', (request) => open.delete(request))
  page.on('requestfailed', (request) => open.delete(request))
  return () => open.size
}

/** What is wrong with the screen as it stands. */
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

test('the table is read whole, and every visit leads to one of its pages', () => {
  expect(routes).toHaveLength(130)
  expect(routes).toEqual(expect.arrayContaining(Object.keys(visits)))
})

async function expectSound(page: Page, faults: string[], picture: string, open: () => Promise<void>) {
  const underWay = watchRequests(page)
  await open()
  // Some pages ask for their content only a moment after they show.
  await page.waitForTimeout(600)
  await expect.poll(underWay).toBe(0)
  if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/${picture.replaceAll('/', '_')}.png` })
  expect([...faults, ...(await faultsOnScreen(page))]).toEqual([])
}

/** How much red there is in a point of the screen, up to 255. */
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
  test(`${route} has blue behind its white title when no picture comes`, async ({ app, page }) => {
    await page.route('**/*.png', (picture) => picture.abort())
    await app.signIn()
    await expect((await app.open(route)).locator('.page-bar')).toBeVisible()
    expect(await rednessAt(page, 195, 8)).toBeLessThan(60)
  })
}

test.describe('for the demo parent', () => {
  test.use(screenOf('390x844'))
  for (const route of routes) {
    test(`${route} opens sound and whole`, async ({ app, page }) => {
      const address = await prepareVisit(route, await demoVisitor(app))
      await expectSound(page, watchFaults(page, true), `${route}.demo`, async () => expect(await app.open(address)).toBeVisible())
    })
  }
})

test.describe('for an empty account', () => {
  test.use(screenOf('360x640'))
  for (const route of routes) {
    test(`${route} opens sound and whole`, async ({ app, page }) => {
      await app.signIn()
      // The server refuses a page that lacks its parameters.
      await expectSound(page, watchFaults(page, !visits[route]), `${route}.empty`, async () => {
        await app.open(route)
        // A page that has nothing to show may hand over to another.
        await expect(page.locator('.phone-page:visible')).toBeVisible()
      })
    })
  }
})
