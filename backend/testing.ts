/*
 * Lets tests call the back-end within their own process, through `backend.request` instead of a
 * network port. Parents are put straight into the shared state and signed in there.
 */
import { backend } from './app'
import { signIn } from './sessions'
import { newParent, type Parent } from './state'

interface Envelope<Data> {
  code: number
  msg: string
  data: Data
}

let accounts = 0

/** Adds a parent, signs them in, and returns functions that send requests with their token. */
export function newClient(account: Partial<Parent> = {}) {
  // The counter keeps the numbers distinct: 13700000001, 13700000002. `account` is merged only at
  // the top level, so a given `profile` replaces the whole default profile.
  const parent = Object.assign(newParent(`137${String(++accounts).padStart(8, '0')}`), account)
  const headers = { Authorization: `Bearer ${signIn(parent).token}` }

  async function send<Data>(path: string, init: RequestInit): Promise<Envelope<Data>> {
    const reply = await backend.request(`/oku-api${path}`, init)
    return (await reply.json()) as Envelope<Data>
  }
  const json = { ...headers, 'Content-Type': 'application/json' }

  return {
    parent,
    get: <Data = unknown>(path: string) => send<Data>(path, { headers }),
    post: <Data = unknown>(path: string, body?: unknown, moreHeaders: Record<string, string> = {}) =>
      send<Data>(path, {
        method: 'POST',
        headers: { ...(body === undefined ? headers : json), ...moreHeaders },
        body: JSON.stringify(body),
      }),
    upload: <Data = unknown>(path: string, field: string, file: File) => {
      const body = new FormData()
      body.set(field, file)
      // Without a Content-Type of ours, the request gets the multipart type with the boundary that
      // its body uses.
      return send<Data>(path, { method: 'POST', headers, body })
    },
  }
}
