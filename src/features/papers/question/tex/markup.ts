/* Changes to the HTML after its formulas were typeset. */

const CLASS_ATTRIBUTE = /\bclass\s*=\s*(["'])(.*?)\1/is
const wordsOf = (text: string) => text.split(/\s+/).filter(Boolean)

/**
 * `tagName` becomes part of a pattern, so it must not contain special characters. Closing tags
 * don't match, because the name must directly follow the "<".
 */
export const addClassToTag = (html: string, tagName: string, className: string) =>
  html.replace(new RegExp(`<${tagName}\\b([^>]*)>`, 'gi'), (tag, attributes: string) => {
    const classes = CLASS_ATTRIBUTE.exec(attributes)?.[2]
    // An empty `class=""` is not undefined: it is extended below, as browsers ignore a second
    // class attribute.
    if (classes === undefined) return `<${tagName} ${`class="${className}" ${attributes.trim()}`.trim()}>`
    return wordsOf(classes).includes(className) ? tag : tag.replace(CLASS_ATTRIBUTE, () => `class="${`${classes} ${className}`.trim()}"`)
  })

/**
 * Must run before `replaceSvgWithImg`, so that the picture inherits `h-math-svg`.
 */
export const addMathClassToSpans = (html: string) =>
  ['span', 'p', 'div', 'svg', 'path'].reduce((result, tagName) => addClassToTag(result, tagName, `h-math-${tagName}`), html)

/**
 * The leading `\s` keeps "stroke-width" from being read as "width". A missing attribute gives an
 * empty string.
 */
const firstAttribute = (element: string, name: string) => new RegExp(`\\s${name}\\s*=\\s*(["'])(.*?)\\1`, 'is').exec(element)?.[2] ?? ''

/** Returns an SVG element as a separate file, with its namespace and without scripts. */
function svgFileOf(element: string) {
  // Comments go first. Otherwise a `<script>` within one could pair with a later `</script>` and
  // take the drawing between them along.
  const cleaned = element
    .replace(/<!--.*?-->/gs, '')
    .replace(/<script\b.*?<\/script>/gis, '')
    .replace(/on\w+\s*=\s*(["']).*?\1/gis, '')
  // A picture is parsed as XML, which shows no SVG without the namespace.
  return /xmlns\s*=/i.test(cleaned) ? cleaned : cleaned.replace(/<svg(\s*(?=>))?/i, '<svg xmlns="http://www.w3.org/2000/svg"')
}

function imageOf(element: string) {
  const classes = wordsOf(firstAttribute(element, 'class'))
  if (!classes.includes('h-math-img')) classes.push('h-math-img')
  // An empty value stays an empty string, so the attribute is left out.
  const kept = ['style', 'width', 'height'].map((name) => {
    const value = firstAttribute(element, name)
    return value && ` ${name}="${value}"`
  })
  // `encodeURIComponent` leaves apostrophes as they are, hence the extra replacement.
  const source = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svgFileOf(element)).replaceAll("'", '%27')}`
  return `<img class="${classes.join(' ')}"${kept.join('')} src="${source}" alt="math formula" />`
}

/** Replaces each SVG element by a picture of it, because `RichText` removes SVG elements. */
export const replaceSvgWithImg = (html: string) =>
  html.replace(/<svg.*?<\/svg>/gis, (element) => {
    // `encodeURIComponent` throws on half a surrogate pair. Then only this picture is lost, not
    // the whole text.
    try {
      return imageOf(element)
    } catch (error) {
      console.warn('Failed to convert SVG to IMG:', error, 'SVG content:', element.slice(0, 100))
      return ''
    }
  })
