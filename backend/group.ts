import { Hono, type Context } from 'hono'
import type { Paged } from '@/api/records'
import { bodyOf, malformed } from './body'
import { Refusal } from './refusal'
import { oncePerKey } from './repeats'
import { battlePassCookie, parentOf } from './sessions'
import { allOrNothing, type Parent } from './state'

/** What an endpoint gets. The parent comes from the token alone, whatever ids the request names. */
export interface Call<Body = unknown> {
  parent: Parent
  query: Record<string, string>
  body: Body
  /** The part of the path that the route leaves open as ":id". */
  id: string
  context: Context
}

const envelope = (code: number, message: string, data: unknown = null) => ({ code, msg: message, message, data })

/** A rule that reads a body stumbles only over a field of another type than the app sends. */
function refusalOf(error: unknown, hasBody: boolean) {
  if (error instanceof Refusal) return error
  return hasBody && error instanceof TypeError ? malformed() : undefined
}

type Method = 'get' | 'post' | 'delete'

/** The endpoints under one path. Each answers with its `data`; the envelope is put around it here. */
export class Group {
  readonly routes = new Hono()

  constructor(readonly path: string) {}

  get = (path: string, answer: (call: Call) => unknown) => this.add('get', path, answer)
  delete = (path: string, answer: (call: Call) => unknown) => this.add('delete', path, answer)
  post = <Body = unknown>(path: string, answer: (call: Call<Body>) => unknown) => this.add('post', path, answer as (call: Call) => unknown)

  /** What moves money or coins, or takes finished work, counts once for each key. `answer` may not wait. */
  once = <Body = unknown>(path: string, answer: (call: Call<Body>) => unknown) => this.post(path, oncePerKey(answer))

  /** Endpoints that need nobody signed in. */
  guest = {
    get: (path: string, answer: (call: Omit<Call, 'parent'>) => unknown) => this.add('get', path, answer, true),
    post: <Body = unknown>(path: string, answer: (call: Omit<Call<Body>, 'parent'>) => unknown) =>
      this.add('post', path, answer as (call: Call) => unknown, true),
  }

  private add(method: Method, path: string, answer: (call: Call) => unknown, guest = false) {
    this.routes[method](path, async (context) => {
      const { req } = context
      const authorization = req.header('authorization')
      let sent: unknown
      try {
        const parent = guest ? (undefined as unknown as Parent) : parentOf(authorization)
        if (!guest) context.header('Set-Cookie', battlePassCookie(authorization), { append: true })
        sent = method === 'post' ? await bodyOf(context) : undefined
        const call = {
          parent,
          query: req.query(),
          id: req.param('id') ?? '',
          context,
          // Some posts carry nothing: only an endpoint that reads a body refuses to go without one.
          get body() {
            if (!sent || typeof sent !== 'object') throw malformed()
            return sent
          },
        }
        const data = await allOrNothing(() => answer(call))
        return data instanceof Response ? data : context.json(envelope(0, '操作成功', data))
      } catch (error) {
        const refusal = refusalOf(error, !!sent)
        if (refusal !== error) console.error(`${req.method} ${req.path}`, error)
        return refusal ? context.json(envelope(refusal.code, refusal.message)) : context.json(envelope(500, '服务器错误'), 500)
      }
    })
  }
}

/** The page of `items` that a query asks for. */
export function paged<Item>(items: Item[], { pageNum, pageSize }: { pageNum?: unknown; pageSize?: unknown }): Paged<Item> {
  const number = Math.max(Math.floor(Number(pageNum)) || 1, 1)
  const size = Math.max(Math.floor(Number(pageSize)) || 10, 1)
  return {
    list: items.slice((number - 1) * size, number * size),
    total: items.length,
    totalPage: Math.ceil(items.length / size),
    pageNum: number,
  }
}
