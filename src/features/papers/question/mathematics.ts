import { escapeStrayBrackets, type Layout, type QuestionVariant } from './questionHtml'
import { convertTexString } from './tex/convert'
import './tex/formulas.css'

const LAYOUTS: Record<string, Layout> = {
  1: 'choice',
  2: 'choice',
  3: 'judgment',
  4: 'fill-in',
  5: 'composite',
  7: 'fill-in',
  8: 'composite',
}

/** To TeX a bare percent sign begins a comment: "50%" would be shown as "50". */
const asFormula = (text: string) => `$${text.replace(/\\?%/g, '\\%')}$`

/** Blanks are stored without delimiters, as bare text or inside the tags of an editor. */
export function wrapForTypesetting(text: string) {
  if (!/^\s*<[a-z]/i.test(text)) return asFormula(escapeStrayBrackets(text))
  if (text.includes('$')) return text
  return text.replace(/(<[^>]+>)([^<]+)(?=<\/)/g, (run, tag: string, inside: string) => (inside.trim() ? tag + asFormula(inside) : run))
}

export const mathematics: QuestionVariant = {
  layoutOf: ({ typeId }) => LAYOUTS[String(typeId)],
  gathersAnalyses: ({ typeId }) => [5, 7, 8].includes(Number(typeId)),
  blank: wrapForTypesetting,
  convert: convertTexString,
  convertRightAnswer: (html) => convertTexString(html).replace(/<[^>]*>|or/g, (found) => (found === 'or' ? '或' : found)),
}
