import { readdirSync, readFileSync } from 'node:fs'
import type { Page, Request } from '@playwright/test'
import { expect, test } from './app'
import type { Visitor, Visits } from './visit'

/*
 * Every page of the route table, opened as the demo parent. What a page needs stands in `visits/`.
 * With `SHOTS=folder` each leaves its picture there.
 */

// The table imports components, which only the app's own build can read.
const routes = [...readFileSync('src/app/routes.ts', 'utf8').matchAll(/(?:ownBar|titled)\(\s*'([^']+\/[^']+)'/g)].map(([, path]) => path!)

const visits: Visits = {}
for (const file of readdirSync('e2e/visits')) Object.assign(visits, ((await import(`./visits/${file}`)) as { visits: Visits }).visits)

/** Collects script errors, and pictures and sounds that did not come. */
function watchFaults(page: Page) {
  const faults: string[] = []
  page.on('pageerror', (error) => faults.push(String(error)))
  page.on('console', (line) => line.type() === 'error' && faults.push(`${line.text()} ${line.location().url}`))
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

for (const route of routes) {
  test(`${route} opens sound and whole`, async ({ app, page }) => {
    const { id, token } = await app.signIn({ demo: true })
    const ask: Visitor['ask'] = async (path, data) => {
      const request = { method: data === undefined ? 'GET' : 'POST', data, headers: { authorization: `Bearer ${token}` } }
      const reply = await (await page.request.fetch(`/oku-api${path}`, request)).json()
      expect(reply, path).toMatchObject({ code: 0 })
      return reply.data
    }
    await app.store({ booklist: await ask('/bookUnit/selectBookStudy') })
    const query = Object.entries((await visits[route]?.({ app, id, ask })) ?? {})
    const parameters = query.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')

    const faults = watchFaults(page)
    const underWay = watchRequests(page)
    await expect(await app.open(parameters ? `${route}?${parameters}` : route)).toBeVisible()
    // Some pages ask for their content only a moment after they show.
    await page.waitForTimeout(600)
    await expect.poll(underWay).toBe(0)
    if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/${route.replaceAll('/', '_')}.png` })
    expect([...faults, ...(await faultsOnScreen(page))]).toEqual([])
  })
}
