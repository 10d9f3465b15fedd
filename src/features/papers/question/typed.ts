import { escapeStrayBrackets } from '@/shared/rich-text/brackets'
import { decodeHtmlEntities } from './tex/entities'

/*
 * The text that children and teachers type into a blank may be TeX, HTML from an editor, or plain text. Only TeX may be typeset: "1 2/3"
 * would become 12/3.
 */

/** Returns HTML that shows typed text with its line breaks and special characters. If the text is HTML already, its tags stay. */
export function typedTextToHtml(text: string) {
  const html = escapeStrayBrackets(text.replace(/&(?!#?\w+;)/g, '&amp;'))
  return /<[a-z]/i.test(html) ? html : html.trim().replaceAll('\n', '<br>')
}

/** Matches what occurs only in TeX: commands like "\frac", escaped characters like "\%", and the "_{" of "a_{n}". */
const TEX_SYNTAX = /\\([a-z]{2,}|[%{}$&#_,;:!])|[\^_]\{/i
/**
 * Matches what can be typeset although it contains characters of `UNSAFE_TO_TYPESET`: "x^2", spaces around an operator, and a space after
 * a comma. Not "2^10", which TeX would show as 2¹0.
 */
const SAFE_TO_TYPESET = /([\p{L}\d)\]])(?:[\^_](?:\d(?!\.?\d)|[a-z](?![a-z\d])))+|\s[-+−*/=<>≤≥≠≈×÷:]\s|[,;，；]\s/giu
/**
 * Matches what typesetting would change: spaces, special characters of TeX, numbers like "1,000", and words, whose letters would be shown
 * as variables.
 */
const UNSAFE_TO_TYPESET = /[\s~{}$\\^_'"]|\d,\d{3}|\p{L}{5}/u

/** Whether a text is TeX, or would at least look the same if it were typeset. */
export function isTex(text: string) {
  const line = decodeHtmlEntities(text).trim()
  return TEX_SYNTAX.test(line) || !UNSAFE_TO_TYPESET.test(line.replace(SAFE_TO_TYPESET, '$1+'))
}
