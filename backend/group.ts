import { Hono, type Context } from 'hono'
import type { Paged } from '@/api/records'
import { Refusal } from './refusal'
import { battlePassCookie, parentOf } from './sessions'
import { saveState, type Parent } from './state'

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

const BAD_REQUEST = 400

/** The JSON or the form that a request brings; nothing when it can't be read. */
function bodyOf({ req }: Context): Promise<unknown> {
  const isForm = req.header('content-type')?.startsWith('multipart/form-data')
  return (isForm ? req.parseBody() : req.json()).catch(() => undefined)
}

type Method = 'get' | 'post' | 'delete'

/** The endpoints under one path. Each answers with its `data`; the envelope is put around it here. */
export class Group {
  readonly routes = new Hono()

  constructor(readonly path: string) {}

  get = (path: string, answer: (call: Call) => unknown) => this.add('get', path, answer)
  delete = (path: string, answer: (call: Call) => unknown) => this.add('delete', path, answer)
  post = <Body = unknown>(path: string, answer: (call: Call<Body>) => unknown) => this.add('post', path, answer as (call: Call) => unknown)

  /** Endpoints that need nobody signed in. */
  guest = {
    get: (path: string, answer: (call: Omit<Call, 'parent'>) => unknown) => this.add('get', path, answer, true),
    post: <Body = unknown>(path: string, answer: (call: Omit<Call<Body>, 'parent'>) => unknown) =>
      this.add('post', path, answer as (call: Call) => unknown, true),
  }

  private add(method: Method, path: string, answer: (call: Call) => unknown, guest = false) {
    this.routes[method](path, async (context) => {
      try {
        const parent = guest ? (undefined as unknown as Parent) : parentOf(context.req.header('authorization'))
        if (!guest) context.header('Set-Cookie', battlePassCookie(context.req.header('authorization')), { append: true })
        const sent = method === 'post' ? await bodyOf(context) : undefined
        const data = await answer({
          parent,
          query: context.req.query(),
          id: context.req.param('id') ?? '',
          context,
          // Some posts carry nothing: only an endpoint that reads a body refuses to go without one.
          get body() {
            if (!sent || typeof sent !== 'object') throw new Refusal('请求格式不正确', BAD_REQUEST)
            return sent
          },
        })
        saveState()
        return data instanceof Response ? data : context.json(envelope(0, '操作成功', data))
      } catch (error) {
        if (error instanceof Refusal) return context.json(envelope(error.code, error.message))
        console.error(`${context.req.method} ${context.req.path}`, error)
        return context.json(envelope(500, '服务器错误'), 500)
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
