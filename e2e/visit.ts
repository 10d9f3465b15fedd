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
