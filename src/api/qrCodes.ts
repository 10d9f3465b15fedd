import { request } from '@/phone/request'

/*
 * The signed-in parent's invitation codes, as pictures in base64. They come as bare text, without
 * the envelope: nothing is told to the user, and whatever the server says counts as the answer.
 */

const textAt = async (url: string) => (await request({ url, method: 'GET', responseType: 'text' })).data

function pictureIn(body: unknown) {
  if (!body || typeof body !== 'object') return String(body ?? '')
  const { base64, qrCodeBase64, data } = body as Record<string, unknown>
  const picture = base64 ?? qrCodeBase64 ?? data
  return typeof picture === 'string' ? picture : JSON.stringify(body)
}

function outOfEnvelope(body: unknown) {
  try {
    const parsed: unknown = JSON.parse(body as string)
    return parsed && typeof parsed === 'object' ? ((parsed as { data?: unknown }).data ?? parsed) : body
  } catch {
    return body
  }
}

/** For the WeChat mini-program. */
export const createOpenLink = async () => pictureIn(await textAt('/parent/createOpenLink'))
export const createOpenLinkApp = async () => pictureIn(await textAt('/parent/createOpenLinkApp'))

/** Leads to the courses. This one alone may come in an envelope after all. */
export const createCourseGoodsLink = async () => pictureIn(outOfEnvelope(await textAt('/parent/createCourseGoodsLink')))
