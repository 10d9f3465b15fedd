import { escapeStrayBrackets } from '@/shared/rich-text/brackets'
import { decodeHtmlEntities } from './tex/entities'

/*
 * What children and teachers write into blanks: TeX, HTML from an editor, or just text. Only TeX may
 * go to the typesetter: of "1 2/3" it makes 12/3.
 */

/** Typed text as HTML that shows each of its characters; tags of an editor stay. */
export function asTyped(text: string) {
  const html = escapeStrayBrackets(text.replace(/&(?!#?\w+;)/g, '&amp;'))
  return /<[a-z]/i.test(html) ? html : html.trim().replaceAll('\n', '<br>')
}

/** Commands, and what "{" holds together in "a_{n}": only TeX writes these. */
const TEX = /\\([a-z]{2,}|[%{}$&#_,;:!])|[\^_]\{/i
/** What typesetting shows in its own way: "x^2", though of "2^10" it would raise only the 1, and blanks around a sign or after a comma. */
const KEPT = /([\p{L}\d)\]])(?:[\^_](?:\d(?!\.?\d)|[a-z](?![a-z\d])))+|\s[-+−*/=<>≤≥≠≈×÷:]\s|[,;，；]\s/giu
/** What it drops or changes, "1,000" among it, and words: it sets their letters as variables, and breaks lines only at signs. */
const LOST = /[\s~{}$\\^_'"]|\d,\d{3}|\p{L}{5}/u

/** Whether a text is TeX, or at least looks the same when it is typeset. */
export function isTex(text: string) {
  const line = decodeHtmlEntities(text).trim()
  return TEX.test(line) || !LOST.test(line.replace(KEPT, '$1+'))
}
