import type { Context } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { Refusal } from './refusal'

/* What a request brings: JSON or a form. Whatever no rule could work with, or should keep, ends here. */

const BAD_REQUEST = 400
export const malformed = () => new Refusal('请求格式不正确', BAD_REQUEST)
const tooLong = () => new Refusal('提交的内容过长', BAD_REQUEST)

const MEBIBYTE = 1024 * 1024
const LARGEST_JSON = MEBIBYTE
const LONGEST_TEXT = 5000

/** A photo with the form around it is the largest of all. */
export const limitBodies = bodyLimit({ maxSize: 11 * MEBIBYTE })

function check(value: unknown) {
  if (typeof value === 'string' && value.length > LONGEST_TEXT) throw tooLong()
  if (typeof value !== 'object' || value === null || value instanceof Blob) return
  for (const [name, part] of Object.entries(value)) {
    // A field "toString" would make its record unreadable as a text or a number.
    if (name in Object.prototype) throw malformed()
    check(part)
  }
}

async function jsonOf({ req }: Context): Promise<unknown> {
  const text = await req.text()
  if (text.length > LARGEST_JSON) throw tooLong()
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Nothing when it can't be read. */
export async function bodyOf(context: Context): Promise<unknown> {
  const isForm = context.req.header('content-type')?.startsWith('multipart/form-data')
  const body = await (isForm ? context.req.parseBody().catch(() => undefined) : jsonOf(context))
  check(body)
  return body
}
