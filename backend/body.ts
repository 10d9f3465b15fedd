import type { Context } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { Refusal } from './refusal'

/* Reads the body of a request, JSON or a form, and refuses values that would break or flood the back-end. */

const BAD_REQUEST = 400
export const malformedRequest = () => new Refusal('请求格式不正确', BAD_REQUEST)
const oversizedRequest = () => new Refusal('提交的内容过长', BAD_REQUEST)

const MEBIBYTE = 1024 * 1024
const MAX_JSON_LENGTH = MEBIBYTE
const MAX_TEXT_LENGTH = 5000

/** The largest bodies are forms with an uploaded photo. */
export const limitBodies = bodyLimit({ maxSize: 11 * MEBIBYTE })

function check(value: unknown) {
  if (typeof value === 'string' && value.length > MAX_TEXT_LENGTH) throw oversizedRequest()
  if (typeof value !== 'object' || value === null || value instanceof Blob) return
  for (const [name, field] of Object.entries(value)) {
    // With a field named "toString", String(value) would throw.
    if (name in Object.prototype) throw malformedRequest()
    check(field)
  }
}

async function jsonOf({ req }: Context): Promise<unknown> {
  const text = await req.text()
  if (text.length > MAX_JSON_LENGTH) throw oversizedRequest()
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Returns the body of a request, or undefined if it can't be parsed. */
export async function bodyOf(context: Context): Promise<unknown> {
  const isForm = context.req.header('content-type')?.startsWith('multipart/form-data')
  const body = await (isForm ? context.req.parseBody().catch(() => undefined) : jsonOf(context))
  check(body)
  return body
}
