import { escapeStrayBrackets } from '@/shared/rich-text/brackets'
import type { Layout, QuestionVariant } from './questionHtml'
import { convertTexString } from './tex/convert'
import './tex/formulas.css'
import { isTypeset } from './tex/typesetter'
import { asTyped, isTex } from './typed'

const LAYOUTS: Record<string, Layout> = {
  1: 'choice',
  2: 'choice',
  3: 'judgment',
  4: 'fill-in',
  5: 'composite',
  7: 'fill-in',
  8: 'composite',
}

/** Formulas with delimiters of their own; a price like "$5" begins none, and two are none. */
const DELIMITED = /\$(?=\S)[^$]*[^\s$]\$(?!\d)|\\\(.+?\\\)|\\\[.+?\\\]/s

/** To TeX a bare percent sign begins a comment: "50%" would be shown as "50". */
const asFormula = (text: string) => `$${text.replace(/\\?%/g, '\\%')}$`

/** Nothing for a text that is no TeX, or that the typesetter can't read. */
function typesetBlank(text: string) {
  const typeset = isTex(text) ? convertTexString(asFormula(escapeStrayBrackets(text))) : ''
  return isTypeset(typeset) ? typeset : undefined
}

/** Blanks are stored without delimiters, as bare text or inside the tags of an editor. */
function showBlank(text: string) {
  const html = escapeStrayBrackets(text)
  if (DELIMITED.test(text)) return convertTexString(/^\$[^$]+\$$/.test(text) ? `$${html}$` : html)
  if (!/<[a-z]/i.test(html)) return typesetBlank(text) ?? asTyped(text)
  return html.replace(/(<[^>]+>)([^<]+)(?=<\/)/g, (run, tag: string, inside: string) => {
    const typeset = typesetBlank(inside)
    return typeset ? tag + typeset : run
  })
}

/** Between right answers an "or" stands for "或": in a formula close to its neighbours, in a text as a word of its own. */
function showRightBlank(text: string) {
  const html = showBlank(text)
  const sign = isTypeset(html) ? /<[^>]*>|or/g : /<[^>]*>|[a-z]+/gi
  return html.replace(sign, (found) => (/^or$/i.test(found) ? '或' : found))
}

export const mathematics: QuestionVariant = {
  layoutOf: ({ typeId }) => LAYOUTS[String(typeId)],
  gathersAnalyses: ({ typeId }) => [5, 7, 8].includes(Number(typeId)),
  blank: (text) => `<span class="blank">${showBlank(text)}</span>`,
  rightBlank: (text) => `<span class="blank">${showRightBlank(text)}</span>`,
  convert: convertTexString,
}
