import { renderAsync } from '@resvg/resvg-js'
import { encode } from 'uqr'
import { appAddress } from '../origin'
import { emoji, svg } from './draw'

/** Width of one of the small squares. */
const MODULE_WIDTH = 10
const HOME = 'data/front-end-assets/pomelind/images/home'

/** Paths of the QR codes on posters. All open the app's first page. */
const POSTER_CODES = [`${HOME}/d818577f53364eae89ddc9f60fab250d.jpg`, `${HOME}/default_inviter.jpg`, `${HOME}/wx_code.png`]

const logo = (middle: number) =>
  `<g transform="translate(${middle} ${middle})"><rect x="-28" y="-28" width="56" height="56" rx="14" fill="#fff"/>
  <rect x="-22" y="-22" width="44" height="44" rx="11" fill="#017AF6"/>${emoji('open-book', -15, -15, 30)}</g>`

/** Returns a QR code as SVG. The logo hides a part of it, so the code needs a higher level of error correction. */
export function drawQrCode(address: string, { hasLogo = false } = {}) {
  const { data, size } = encode(address, { ecc: hasLogo ? 'Q' : 'M', border: 2 })
  const dark = data.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
  const side = size * MODULE_WIDTH
  return svg(
    side,
    side,
    `<rect width="${side}" height="${side}" fill="#fff"/>
    <path transform="scale(${MODULE_WIDTH})" shape-rendering="crispEdges" fill="#10203c" d="${dark.join('')}"/>${hasLogo ? logo(side / 2) : ''}`,
  )
}

/** Returns the QR code for a poster, or undefined for any other path. `requestUrl` is the address of the request. */
export const appQrCodeAt = (path: string, requestUrl: string) =>
  POSTER_CODES.includes(path) ? drawQrCode(appAddress(requestUrl), { hasLogo: true }) : undefined

/** Returns a QR code as PNG in base64. It opens `route` of the app. `requestUrl` is the address of the request. */
export async function renderPageQrCode(route: string, requestUrl: string) {
  const picture = await renderAsync(drawQrCode(new URL(`#/${route}`, appAddress(requestUrl)).href), { font: { loadSystemFonts: false } })
  return picture.asPng().toString('base64')
}
