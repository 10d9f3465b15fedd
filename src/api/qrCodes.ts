import { request } from '@/phone/request'

/*
 * QR codes with which the signed-in parent invites others, as base64 text of a picture. The server doesn't wrap these answers in the usual
 * JSON, so they can't be checked: if the server refuses the request, the text of its refusal is returned, and no message is shown.
 */

const textAt = async (url: string) => (await request({ url, method: 'GET', responseType: 'text' })).data

function pictureIn(body: unknown) {
  if (!body || typeof body !== 'object') return String(body ?? '')
  const { base64, qrCodeBase64, data } = body as Record<string, unknown>
  const picture = base64 ?? qrCodeBase64 ?? data
  return typeof picture === 'string' ? picture : JSON.stringify(body)
}

function unwrapJson(body: unknown) {
  try {
    const parsed: unknown = JSON.parse(body as string)
    return parsed && typeof parsed === 'object' ? ((parsed as { data?: unknown }).data ?? parsed) : body
  } catch {
    return body
  }
}

/** Returns the code that is shown in the WeChat mini-program. */
export const createOpenLink = async () => pictureIn(await textAt('/parent/createOpenLink'))
/** Returns the code that is shown in the app. */
export const createOpenLinkApp = async () => pictureIn(await textAt('/parent/createOpenLinkApp'))

/** Returns the code that opens the list of courses. Unlike the other two answers, this one may be JSON that contains the picture. */
export const createCourseGoodsLink = async () => pictureIn(unwrapJson(await textAt('/parent/createCourseGoodsLink')))
