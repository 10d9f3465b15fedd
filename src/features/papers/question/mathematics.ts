import { escapeStrayBrackets } from '@/shared/rich-text/brackets'
import type { Layout, QuestionVariant } from './questionHtml'
import { convertTexString } from './tex/convert'
import './tex/formulas.css'
import { isTypeset } from './tex/typesetter'
import { isTex, typedTextToHtml } from './typed'

const LAYOUTS: Record<string, Layout> = {
  1: 'choice',
  2: 'choice',
  3: 'judgment',
  4: 'fill-in',
  5: 'composite',
  7: 'fill-in',
  8: 'composite',
}

/** Matches a formula with its delimiters, as in "$x^2$", but not the prices in "$5 or $6". */
const FORMULA_WITH_DELIMITERS = /\$(?=\S)[^$]*[^\s$]\$(?!\d)|\\\(.+?\\\)|\\\[.+?\\\]/s

/** Escapes percent signs, too: in TeX they begin a comment, and "50%" would be shown as "50". */
const addDelimiters = (text: string) => `$${text.replace(/\\?%/g, '\\%')}$`

/** Returns undefined if the text is not TeX, or if the typesetter can't parse it. */
function typesetBlank(text: string) {
  const typeset = isTex(text) ? convertTexString(addDelimiters(escapeStrayBrackets(text))) : ''
  return isTypeset(typeset) ? typeset : undefined
}

/** Returns the text of a blank as HTML. Its formulas usually have no delimiters, but may be wrapped in the tags of an editor. */
function renderBlank(text: string) {
  const html = escapeStrayBrackets(text)
  if (FORMULA_WITH_DELIMITERS.test(text)) return convertTexString(/^\$[^$]+\$$/.test(text) ? `$${html}$` : html)
  if (!/<[a-z]/i.test(html)) return typesetBlank(text) ?? typedTextToHtml(text)
  return html.replace(/(<[^>]+>)([^<]+)(?=<\/)/g, (match, tag: string, content: string) => {
    const typeset = typesetBlank(content)
    return typeset ? tag + typeset : match
  })
}

/** Replaces the "$or$" between alternative answers, as in "2$or$4". In "$x$or$y$", the dollar signs belong to the formulas. */
const replaceOr = (text: string, word: string) => text.replace(/\$[^$]*\$/g, (formula) => (formula === '$or$' ? word : formula))

/**
 * Like `renderBlank`, but replaces the "or" between alternative answers by "或". In a formula it may stand between other characters, as in
 * "1or2"; in other text it must be a separate word. "OR" is a name, such as that of a line.
 */
function renderRightAnswer(text: string) {
  const html = renderBlank(replaceOr(text, '或'))
  const tagsAndWords = isTypeset(html) ? /<[^>]*>|or/g : /<[^>]*>|[a-z]+/gi
  return html.replace(tagsAndWords, (found) => (found === 'or' ? '或' : found))
}

export const mathematics: QuestionVariant = {
  layoutOf: ({ typeId }) => LAYOUTS[String(typeId)],
  hasSubAnalyses: ({ typeId }) => [5, 7, 8].includes(Number(typeId)),
  renderStudentBlank: (text) => `<span class="blank">${renderBlank(replaceOr(text, 'or'))}</span>`,
  renderRightBlank: (text) => `<span class="blank">${renderRightAnswer(text)}</span>`,
  renderFormulas: convertTexString,
}
