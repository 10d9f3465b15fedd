import { keepFile, readFile } from './files'

export interface Reply<Data = unknown> {
  statusCode: number
  header: Record<string, string>
  data: Data
}

export interface RequestFailure {
  errMsg: string
  errno?: number
}

interface Callbacks {
  /** Called for any HTTP status. */
  success?: (reply: Reply) => void
  fail?: (failure: RequestFailure) => void
}

export interface RequestOptions extends Callbacks {
  url: string
  method?: string
  header?: Record<string, string>
  data?: unknown
  query?: Record<string, unknown> | string
  /** With "json", a body that isn't JSON is returned as text. "bytes" returns an ArrayBuffer. */
  responseType?: 'json' | 'text' | 'bytes'
  timeout?: number
}

export interface UploadOptions extends Callbacks {
  url: string
  /** The local path of the file. It is sent in the form field `name`. */
  filePath: string
  name: string
  formData?: Record<string, string | number>
  header?: Record<string, string>
  query?: Record<string, unknown> | string
  timeout?: number
}

const TIMEOUT = 60000

type Outgoing = RequestOptions | UploadOptions
let complete: (options: Outgoing) => Outgoing = (options) => options

/** Sets the function that completes the options of every request and upload. It may wrap their callbacks. */
export function interceptRequests(interceptor: <T extends Outgoing>(options: T) => T) {
  complete = interceptor as typeof complete
}

async function readReply(response: Response, type: RequestOptions['responseType']): Promise<Reply> {
  const header = Object.fromEntries(response.headers)
  if (type === 'bytes') return { statusCode: response.status, header, data: await response.arrayBuffer() }
  const text = await response.text()
  if (type === 'text') return { statusCode: response.status, header, data: text }
  let data: unknown = text
  try {
    data = JSON.parse(text)
  } catch {
    // The body isn't JSON: return it as text.
  }
  return { statusCode: response.status, header, data }
}

/** Aborts `work` if it takes longer than `milliseconds`. The oldest supported browsers don't know `AbortSignal.timeout`. */
export function withTimeout<Outcome>(milliseconds: number, work: (signal: AbortSignal) => Promise<Outcome>) {
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), milliseconds)
  return work(controller.signal).finally(() => clearTimeout(timer))
}

/** Completes the options and sends the request. Runs its callbacks before the promise settles. */
function send<T extends Outgoing>(options: T, exchange: (options: T, signal: AbortSignal) => Promise<Reply>) {
  return new Promise<Reply>((resolve, reject) => {
    const { success, fail } = options
    const sent = complete({
      ...options,
      success: (reply) => (success?.(reply), resolve(reply)),
      fail: (failure) => (fail?.(failure), reject(failure)),
    }) as T
    withTimeout(sent.timeout ?? TIMEOUT, (signal) => exchange(sent, signal)).then(sent.success, (error: Error) =>
      sent.fail?.({
        errMsg: error.name === 'AbortError' ? 'request:fail timeout' : `request:fail ${error.message}`,
        errno: error.name === 'AbortError' ? 5 : 600001,
      }),
    )
  })
}

export function request(options: RequestOptions) {
  return send(options, async ({ url, method = 'GET', header = {}, data, responseType }, signal) => {
    const hasBody = data !== undefined && method.toUpperCase() !== 'GET'
    const headers = hasBody ? { 'Content-Type': 'application/json', ...header } : header
    const response = await fetch(url, { method, headers, signal, body: hasBody ? JSON.stringify(data) : undefined })
    return readReply(response, responseType)
  })
}

/** Sends a file as multipart form data. The reply's `data` is always text. */
export function upload(options: UploadOptions) {
  return send(options, async ({ url, filePath, name, formData = {}, header = {} }, signal) => {
    const file = await readFile(filePath)
    const body = new FormData()
    for (const [field, value] of Object.entries(formData)) body.set(field, String(value))
    body.set(name, file, file.name)
    // The browser writes this header itself, with the boundary between the parts.
    const headers = Object.fromEntries(Object.entries(header).filter(([field]) => field.toLowerCase() !== 'content-type'))
    const response = await fetch(url, { method: 'POST', headers, signal, body })
    return { statusCode: response.status, header: Object.fromEntries(response.headers), data: await response.text() }
  })
}

export interface Download {
  /** Resolves with the path of the file, whatever the HTTP status. */
  done: Promise<string>
  cancel: () => void
}

/** Changes http to https if the app itself was loaded over https: browsers block http there. */
export const fetchable = (address: string) => (location.protocol === 'https:' ? address.replace(/^http:/i, 'https:') : address)

/** Downloads a file to a local path. Aborts if no data arrives for a minute, however long the whole download takes. */
export function download(url: string, onProgress?: (percent: number) => void): Download {
  const controller = new AbortController()
  const giveUp = () => controller.abort()
  let idleTimer = setTimeout(giveUp, TIMEOUT)
  const run = async () => {
    const response = await fetch(fetchable(url), { signal: controller.signal })
    const total = Number(response.headers.get('content-length'))
    const parts: BlobPart[] = []
    let received = 0
    const reader = response.body?.getReader()
    for (let part = await reader?.read(); part && !part.done; part = await reader?.read()) {
      parts.push(part.value)
      received += part.value.length
      clearTimeout(idleTimer)
      idleTimer = setTimeout(giveUp, TIMEOUT)
      if (total) onProgress?.(Math.min(100, Math.floor((received / total) * 100)))
    }
    const type = response.headers.get('content-type') ?? ''
    return keepFile(new Blob(parts, { type }), url.split(/[?#]/)[0]!.split('/').pop() || 'file')
  }
  return { done: run().finally(() => clearTimeout(idleTimer)), cancel: giveUp }
}
