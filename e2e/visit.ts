import { readdirSync } from 'node:fs'
import { readRouteTable } from '../scripts/route-table'
import type { App } from './app'

/** The signed-in demo parent, with which the functions in `visits/` prepare a page. */
export interface Visitor {
  app: App
  id: number
  /** Sends a request as this parent and returns the `data` of the answer. With `body` it is a POST, otherwise a GET. */
  ask: <Data>(path: string, body?: unknown) => Promise<Data>
}

type Query = Record<string, string | number>

/** For each route, a function that prepares the data of the page and returns its parameters. Routes that need nothing are missing. */
export type Visits = Record<string, (visitor: Visitor) => Promise<Query | void> | Query>

export const routes = readRouteTable().map(({ path }) => path)

export const visits: Visits = {}
for (const file of readdirSync('e2e/visits')) Object.assign(visits, ((await import(`./visits/${file}`)) as { visits: Visits }).visits)

/** Signs in a parent with the data of a demo account, and stores their current textbook on the phone. */
export async function demoVisitor(app: App): Promise<Visitor> {
  const { id, token } = await app.signIn({ demo: true })
  const ask: Visitor['ask'] = async (path, data) => {
    const request = { method: data === undefined ? 'GET' : 'POST', data, headers: { authorization: `Bearer ${token}` } }
    const reply = await (await app.browser.request.fetch(`/oku-api${path}`, request)).json()
    if (reply.code !== 0) throw new Error(`${path}: ${reply.msg}`)
    return reply.data
  }
  await app.store({ booklist: await ask('/bookUnit/selectBookStudy') })
  return { app, id, ask }
}

/** Prepares the data of a page. Returns the route with the parameters. */
export async function prepareVisit(route: string, visitor: Visitor) {
  const query = Object.entries((await visits[route]?.(visitor)) ?? {})
  const parameters = query.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')
  return parameters ? `${route}?${parameters}` : route
}
