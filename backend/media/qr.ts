import { renderAsync } from '@resvg/resvg-js'
import { encode } from 'uqr'
import { emoji, svg } from './draw'

const MODULE = 10
const HOME = 'data/front-end-assets/pomelind/images/home'

/** The codes on posters, the same for everybody: by them friends find the app. */
const APP_CODES = [`${HOME}/d818577f53364eae89ddc9f60fab250d.jpg`, `${HOME}/default_inviter.jpg`, `${HOME}/wx_code.png`]

const badge = (middle: number) =>
  `<g transform="translate(${middle} ${middle})"><rect x="-28" y="-28" width="56" height="56" rx="14" fill="#fff"/>
  <rect x="-22" y="-22" width="44" height="44" rx="11" fill="#017AF6"/>${emoji('open-book', -15, -15, 30)}</g>`

/** The badge hides a part of the code, which must then be a sturdier and so a finer one. */
export function drawCode(address: string, { badged = false } = {}) {
  const { data, size } = encode(address, { ecc: badged ? 'Q' : 'M', border: 2 })
  const dark = data.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
  const side = size * MODULE
  return svg(
    side,
    side,
    `<rect width="${side}" height="${side}" fill="#fff"/>
    <path transform="scale(${MODULE})" shape-rendering="crispEdges" fill="#10203c" d="${dark.join('')}"/>${badged ? badge(side / 2) : ''}`,
  )
}

/** The drawing under `path`, if it is a poster's code. It leads to where the app was when it was `askedAt`. */
export const appCodeAt = (path: string, askedAt: string) =>
  APP_CODES.includes(path) ? drawCode(new URL('/', askedAt).href, { badged: true }) : undefined

/** A PNG in base64 whose code opens `route` of the app. */
export async function codeToPage(route: string, askedAt: string) {
  const picture = await renderAsync(drawCode(new URL(`/#/${route}`, askedAt).href), { font: { loadSystemFonts: false } })
  return picture.asPng().toString('base64')
}
