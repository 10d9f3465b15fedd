import { emoji, svg, type Pictures } from '../draw'
import { drawQrCode } from '../qr'
import { gradient, label, letterCard, lumiAt, sparkle } from './scenery'

const SHOP = 'data/front-end-assets/pomelind/images/shop'

/** Shown for goods without a picture. */
const anyGoods = () =>
  svg(
    300,
    300,
    `<defs>${gradient('ground', [0, '#e3f1ff'], [1, '#a3d0ff'])}</defs><path fill="url(#ground)" d="M0 0h300v300H0z"/>
    <circle cx="150" cy="156" r="108" fill="#fff" opacity=".45"/>${emoji('books', 72, 82, 156)}
    ${letterCard('A', '#017af6', 62, 66, -12, 56)}${sparkle(244, 58, 16)}${sparkle(256, 240, 11)}`,
  )

/** A card with the QR code of the customer service. This service doesn't exist, so the code contains a greeting instead of an address. */
const serviceCard = () =>
  svg(
    440,
    560,
    `<defs>${gradient('ground', [0, '#0f74e6'], [1, '#0056b8'])}</defs><rect width="440" height="560" rx="36" fill="url(#ground)"/>
    ${sparkle(262, 38, 10)}${sparkle(408, 44, 8)}${lumiAt(340, 178, 0.72)}
    ${label('Lumetta 客服', 40, 86, 34, '#fff', { weight: 800 })}${label('每天 9:00 - 21:00', 40, 128, 23, '#fff')}
    <rect x="40" y="164" width="360" height="360" rx="26" fill="#fff"/>
    ${drawQrCode('Lumetta 客服：你好，有什么可以帮你？').replace(/width="\d+" height="\d+"/, 'x="56" y="180" width="328" height="328"')}`,
  )

export const orderPictures: Pictures = {
  [`${SHOP}/goods-1.png`]: anyGoods,
  [`${SHOP}/customer-service.png`]: serviceCard,
}
