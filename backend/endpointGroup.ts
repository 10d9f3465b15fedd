import { Hono, type Context } from 'hono'
import type { Paged } from '@/api/records'
import { bodyOf, malformedRequest } from './body'
import { Refusal } from './refusal'
import { oncePerKey } from './idempotency'
import { battlePassCookie, parentOf } from './sessions'
import { inTransaction, type Parent } from './state'

/** A request, as the function behind an endpoint gets it. */
export interface Call<Body = unknown> {
  /** The signed-in parent, by the token. Ids in the query or the body are not trusted. */
  parent: Parent
  query: Record<string, string>
  body: Body
  /** The value of ":id" in the path of the endpoint. */
  id: string
  context: Context
}

const envelope = (code: number, message: string, data: unknown = null) => ({ code, msg: message, message, data })

/**
 * Returns the refusal with which an error is answered, or undefined for a fault of the back-end. A TypeError counts as a refusal if
 * there was a body: one of its fields had a wrong type.
 */
function toRefusal(error: unknown, hasBody: boolean) {
  if (error instanceof Refusal) return error
  return hasBody && error instanceof TypeError ? malformedRequest() : undefined
}

type Method = 'get' | 'post' | 'delete'

/**
 * The endpoints under one path. The function behind an endpoint returns the `data` of the answer, `{ code, msg, message, data }`,
 * or throws a `Refusal`. What it changes in the state is undone if it throws.
 */
export class EndpointGroup {
  readonly routes = new Hono()

  constructor(readonly path: string) {}

  get = (path: string, answer: (call: Call) => unknown) => this.add('get', path, answer)
  delete = (path: string, answer: (call: Call) => unknown) => this.add('delete', path, answer)
  post = <Body = unknown>(path: string, answer: (call: Call<Body>) => unknown) => this.add('post', path, answer as (call: Call) => unknown)

  /**
   * Adds a POST endpoint that acts only once for each idempotency key. For requests that move money or coins, or hand in finished
   * work. `answer` must be synchronous.
   */
  postOnce = <Body = unknown>(path: string, answer: (call: Call<Body>) => unknown) => this.post(path, oncePerKey(answer))

  /** Adds endpoints that need no sign-in. */
  guest = {
    get: (path: string, answer: (call: Omit<Call, 'parent'>) => unknown) => this.add('get', path, answer, true),
    post: <Body = unknown>(path: string, answer: (call: Omit<Call<Body>, 'parent'>) => unknown) =>
      this.add('post', path, answer as (call: Call) => unknown, true),
  }

  private add(method: Method, path: string, answer: (call: Call) => unknown, isForGuests = false) {
    this.routes[method](path, async (context) => {
      const { req } = context
      const authorization = req.header('authorization')
      let sentBody: unknown
      try {
        const parent = isForGuests ? (undefined as unknown as Parent) : parentOf(authorization)
        if (!isForGuests) context.header('Set-Cookie', battlePassCookie(authorization), { append: true })
        sentBody = method === 'post' ? await bodyOf(context) : undefined
        const call = {
          parent,
          query: req.query(),
          id: req.param('id') ?? '',
          context,
          // A getter, as some POST requests have no body: the request is refused only if the endpoint reads it.
          get body() {
            if (!sentBody || typeof sentBody !== 'object') throw malformedRequest()
            return sentBody
          },
        }
        const data = await inTransaction(() => answer(call))
        return data instanceof Response ? data : context.json(envelope(0, '操作成功', data))
      } catch (error) {
        const refusal = toRefusal(error, !!sentBody)
        if (refusal !== error) console.error(`${req.method} ${req.path}`, error)
        return refusal ? context.json(envelope(refusal.code, refusal.message)) : context.json(envelope(500, '服务器错误'), 500)
      }
    })
  }
}

/** Returns the page of `items` that a request asks for. */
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
