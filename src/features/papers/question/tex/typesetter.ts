import katex from 'katex'
import { QUESTION_COLORS } from '../colors'

/** The class that the typesetter gives to the outermost span of a formula. */
export const ROOT_CLASS = 'katex'

const ERROR_COLOR = '#cc0000'

/** Whether the HTML contains a formula, and the typesetter could parse all of them. */
export const isTypeset = (html: string) => html.includes(`class="${ROOT_CLASS}`) && !html.includes(ERROR_COLOR)

/**
 * Returns TeX as HTML. If it can't be parsed, the HTML shows its source in red. Commands that insert links, pictures or HTML are not
 * executed.
 */
export function typeset(tex: string, displayMode: boolean) {
  // The placeholders of special characters stand in `\text{}`, where TeX accepts only escaped underscores.
  const escaped = tex.replace(/____SPECIAL_CHAR_\d+____/g, (placeholder) => placeholder.replaceAll('_', '\\_'))
  return (
    katex
      .renderToString(escaped, { displayMode, output: 'html', throwOnError: false, errorColor: ERROR_COLOR, strict: false, trust: false })
      // Screen readers must read this HTML: there is no MathML for them.
      .replace(' aria-hidden="true"', '')
      // Roots and arrows need a colour of their own: they are turned into pictures, which don't inherit that of the text.
      .replaceAll('<svg ', `<svg fill="${QUESTION_COLORS.text}" stroke="${QUESTION_COLORS.text}" `)
      .replaceAll('<path ', '<path stroke="none" ')
  )
}
