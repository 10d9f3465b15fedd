import DOMPurify from 'dompurify'
import { escapeStrayBrackets } from './brackets'

/** Text, lists, tables and pictures. Nothing that runs, asks, loads a page or leads away. */
const ALLOWED_TAGS = `p div span br hr h1 h2 h3 h4 h5 h6 section article blockquote pre code center font a
  b strong i em u s strike del ins mark small big sub sup ruby rt rp ul ol li dl dt dd
  table caption colgroup col thead tbody tfoot tr th td img figure figcaption`.split(/\s+/)

const ALLOWED_ATTR = `class style src alt title width height align valign color size face dir lang
  border cellpadding cellspacing colspan rowspan span start type`.split(/\s+/)

const WEB_ADDRESS = /^(https?:)?\/\//i

/** What makes a style fetch something; an escape could spell either. */
const FETCHES = /url\s*\(|image-set\s*\(|\\/i

/** Where a picture is fetched from: over https, but for the host that served the app. None for what is no picture's address. */
function pictureAddress(address: string) {
  if (/^data:image\//i.test(address) || address.startsWith(`${location.origin}/`)) return address
  return WEB_ADDRESS.test(address) ? address.replace(WEB_ADDRESS, 'https://') : undefined
}

const purifier = DOMPurify()
purifier.addHook('uponSanitizeAttribute', (_element, attribute) => {
  const { attrName, attrValue } = attribute
  if (attrName === 'src') {
    const address = pictureAddress(attrValue)
    attribute.keepAttr = !!address
    attribute.attrValue = address ?? ''
  }
  if (attrName !== 'style' || !FETCHES.test(attrValue)) return
  attribute.attrValue = attrValue
    .split(';')
    .filter((declaration) => !FETCHES.test(declaration))
    .join(';')
})

/** What may be shown of HTML from outside. */
export const sanitise = (html: string) =>
  purifier.sanitize(escapeStrayBrackets(html), { ALLOWED_TAGS, ALLOWED_ATTR, RETURN_DOM_FRAGMENT: true })
