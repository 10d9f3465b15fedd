/*
 * Draws the QR pictures that the backend returns and decodes them, to check the address that a
 * scan would open. Both tests send their request to APP and expect the same origin in the decoded
 * text.
 */
import { Resvg } from '@resvg/resvg-js'
import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { backend } from '../app'
import { signIn } from '../sessions'
import { newParent } from '../state'

const APP = 'http://192.168.1.20:5173'

/** Returns the text of the QR code in a picture that is shown `size` pixels wide. */
function scan(drawing: string, size: number) {
  const { pixels, width, height } = new Resvg(drawing, { fitTo: { mode: 'width', value: size }, font: { loadSystemFonts: false } }).render()
  // jsQR gives null if it finds no code; scan then returns undefined and the comparison fails.
  return jsQR(new Uint8ClampedArray(pixels), width, height)?.data
}

test.each([
  ['createOpenLink', 'pages/index/index'],
  ['createOpenLinkApp', 'pages/index/index'],
  ['createCourseGoodsLink', 'pages/elegance/elegance'],
])('the QR code of %s opens %s with the id of the inviting parent', async (endpoint, route) => {
  const parent = newParent('13700000001')
  const reply = await backend.request(`${APP}/oku-api/parent/${endpoint}`, { headers: { authorization: `Bearer ${signIn(parent).token}` } })
  // The answer is bare base64, so it goes into a data address; the 1 by 1 view box stretches it
  // over the full 168 pixels.
  const picture = `<image width="1" height="1" href="data:image/png;base64,${await reply.text()}"/>`
  expect(scan(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1">${picture}</svg>`, 168)).toBe(
    `${APP}/#/${route}?inviterId=${parent.id}`,
  )
})

test('the QR code on posters opens the app', async () => {
  const reply = await backend.request(`${APP}/oss/data/front-end-assets/pomelind/images/home/d818577f53364eae89ddc9f60fab250d.jpg`)
  expect(scan(await reply.text(), 140)).toBe(`${APP}/`)
})
