import { readdirSync } from 'node:fs'
import { readRouteTable } from '../scripts/route-table'
import type { App } from './app'

/** What a page may be given before it is opened as the demo parent. */
export interface Visitor {
  app: App
  id: number
  /** The `data` of an endpoint, asked with the parent's token: a POST with `body`, else a GET. */
  ask: <Data>(path: string, body?: unknown) => Promise<Data>
}

type Query = Record<string, string | number>

/** By route: prepares what the page needs and gives its parameters, not yet encoded. Other pages need nothing. */
export type Visits = Record<string, (visitor: Visitor) => Promise<Query | void> | Query>

export const routes = readRouteTable().map(({ path }) => path)

export const visits: Visits = {}
for (const file of readdirSync('e2e/visits')) Object.assign(visits, ((await import(`./visits/${file}`)) as { visits: Visits }).visits)

/** Signs in a parent with the demo account's past, whose phone knows the book in study. */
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

/** Prepares what a page needs; gives its route with its parameters. */
export async function prepareVisit(route: string, visitor: Visitor) {
  const query = Object.entries((await visits[route]?.(visitor)) ?? {})
  const parameters = query.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')
  return parameters ? `${route}?${parameters}` : route
}
