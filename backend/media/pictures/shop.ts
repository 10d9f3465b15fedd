/*
 * Draws the pictures of the coin shop: the balance background, small icons and the two outcomes of
 * an order. Each entry of shopPictures is a function that builds its SVG when called. The entries
 * of giftPictures are spread in last, so they would replace an entry here that had the same path.
 */
import { emoji, svg, type Pictures } from '../draw'
import { giftPictures } from './gifts'
import { gold } from './overlays'
import { cloud, coinAt, gradient, lineIcon, lumiAt, sparkle } from './scenery'

const SHOP = 'data/front-end-assets/pomelind/images/shop'

/** The background of the coin balance: Lumi among gifts. The left half is dark blue, as white numbers stand there. */
const sky = () =>
  svg(
    750,
    640,
    `<defs>${gradient('sky', [0, '#0058c2'], [0.56, '#0d70e2'], [0.86, '#7dbcff'], [1, '#a5d1ff'])}</defs>
    <path fill="url(#sky)" d="M0 0h750v640H0z"/>
    <g fill="#fff" opacity=".09"><circle cx="570" cy="390" r="230"/><circle cx="570" cy="390" r="160"/><circle cx="20" cy="60" r="130"/></g>
    ${cloud(-30, 470, 1.2, 0.4)}${cloud(200, 490, 0.9, 0.3)}${cloud(620, 130, 0.7, 0.2)}
    ${emoji('balloon', 650, 226, 84)}${emoji('shopping-bags', 630, 396, 116)}${lumiAt(560, 506, 1.14)}${emoji('wrapped-gift', 384, 402, 116)}
    ${coinAt(444, 300, 50, -16)}${coinAt(628, 226, 34, 14)}${coinAt(366, 492, 46, -10)}${coinAt(646, 492, 50, 12)}
    ${sparkle(496, 232, 13)}${sparkle(404, 366, 9)}${sparkle(716, 356, 10)}`,
  )

/**
 * The last stroke is only 0.1 long. Its round caps turn it into the dot of the question mark, so
 * it would vanish with flat caps.
 */
const help = () =>
  svg(
    40,
    40,
    `<g fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round"><circle cx="20" cy="20" r="17"/><path d="M14.500 16a5.500 5.500 0 1 1 8.500 4.600c-2 1.300-3 2-3 3.900M20 29.500v.1"/></g>`,
  )

const success = () =>
  svg(240, 240, `${lumiAt(112, 232, 1)}${emoji('wrapped-gift', 146, 146, 90)}${coinAt(30, 84, 36, -14)}${sparkle(206, 56, 14, 1)}`)

/**
 * The red badge is painted after the package and overlaps its lower right corner; the white
 * outline keeps the two apart.
 */
const failure = () =>
  svg(
    240,
    240,
    `<circle cx="120" cy="140" r="96" fill="#fff"/><circle cx="120" cy="140" r="86" fill="#e3f1ff"/>${emoji('package', 60, 80, 120)}
    <circle cx="182" cy="192" r="34" fill="#f4553f" stroke="#fff" stroke-width="7"/>
    <path d="M182 175v20m0 14v.1" stroke="#fff" stroke-width="9" stroke-linecap="round"/>`,
  )

export const shopPictures: Pictures = {
  [`${SHOP}/bg.png`]: sky,
  [`${SHOP}/help.png`]: help,
  [`${SHOP}/icon.png`]: () => svg(120, 120, gold),
  // The pin's round top and the ring in it share the centre (20, 16), with radii 12 and 4, so both
  // subpaths must move together.
  [`${SHOP}/address.png`]: () => lineIcon('M20 36S8 25 8 16a12 12 0 0 1 24 0c0 9-12 20-12 20zM20 12a4 4 0 1 0 0 8 4 4 0 0 0 0-8z'),
  [`${SHOP}/success.png`]: success,
  [`${SHOP}/error.png`]: failure,
  ...giftPictures,
}
