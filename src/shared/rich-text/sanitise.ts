import DOMPurify from 'dompurify'
import { escapeStrayBrackets } from './brackets'

/** Text, lists, tables and pictures. No scripts, forms or frames. Links are shown as text, as the attribute `href` isn't allowed. */
const ALLOWED_TAGS = `p div span br hr h1 h2 h3 h4 h5 h6 section article blockquote pre code center font a
  b strong i em u s strike del ins mark small big sub sup ruby rt rp ul ol li dl dt dd
  table caption colgroup col thead tbody tfoot tr th td img figure figcaption`.split(/\s+/)

const ALLOWED_ATTR = `class style src alt title width height align valign color size face dir lang
  border cellpadding cellspacing colspan rowspan span start type`.split(/\s+/)

const WEB_ADDRESS = /^(https?:)?\/\//i

/** Matches CSS that could load a file. A backslash counts, too: "\75rl(" is an escaped "url(". */
const LOADS_FILE = /url\s*\(|image-set\s*\(|\\/i

/**
 * Returns the address from which a picture is loaded, or undefined if it isn't allowed. "http" becomes "https", except for pictures from
 * the app's own host.
 */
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
  if (attrName !== 'style' || !LOADS_FILE.test(attrValue)) return
  attribute.attrValue = attrValue
    .split(';')
    .filter((declaration) => !LOADS_FILE.test(declaration))
    .join(';')
})

/** Converts HTML from the server to elements that are safe to show. */
export const sanitise = (html: string) =>
  purifier.sanitize(escapeStrayBrackets(html), { ALLOWED_TAGS, ALLOWED_ATTR, RETURN_DOM_FRAGMENT: true })
