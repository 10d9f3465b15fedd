import katex from 'katex'
import { INK } from '../ink'

/** The class of a formula's outermost span. */
export const ROOT_CLASS = 'katex'

const ERROR_INK = '#cc0000'

/** Whether HTML holds a formula, and none that the typesetter could not read. */
export const isTypeset = (html: string) => html.includes(`class="${ROOT_CLASS}`) && !html.includes(ERROR_INK)

/** TeX as HTML. What does not parse is shown in place as an error; links, pictures and raw HTML are not carried out. */
export function typeset(tex: string, displayMode: boolean) {
  // A bare underscore is an error in `\text{}`.
  const escaped = tex.replace(/____SPECIAL_CHAR_\d+____/g, (placeholder) => placeholder.replaceAll('_', '\\_'))
  return (
    katex
      .renderToString(escaped, { displayMode, output: 'html', throwOnError: false, errorColor: ERROR_INK, strict: false, trust: false })
      // There is no MathML beside it for a screen reader to take instead.
      .replace(' aria-hidden="true"', '')
      // Roots and arrows become pictures, which no style sheet reaches into.
      .replaceAll('<svg ', `<svg fill="${INK.text}" stroke="${INK.text}" `)
      .replaceAll('<path ', '<path stroke="none" ')
  )
}
