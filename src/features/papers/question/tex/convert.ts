import { escapeStrayBrackets } from '@/shared/rich-text/brackets'
import { defaultDelimiters, findEndOfMath, positionsOf, splitAtDelimiters, splitHtmlAndText, type MathPiece } from './delimiters'
import { decodeHtmlEntities } from './entities'
import { addMathClassToSpans, replaceSvgWithImg } from './markup'
import { normalizeMathContent, separateSpecialCharacters, specialPlaceholder } from './normalise'
import { ROOT_CLASS, typeset } from './typesetter'

const markerOf = (index: number) => `____FORMULA_MARKER_${index}____`
const MARKERS = /____FORMULA_MARKER_(\d+)____/g

/** Decodes the HTML entities outside formulas. A decoded "<" inside a formula would look like the beginning of a tag. */
function decodeOutsideFormulas(html: string) {
  const formulas: string[] = []
  let text = html
  for (const { left, right } of defaultDelimiters) {
    for (const start of positionsOf(left, text).reverse()) {
      const end = findEndOfMath(right, text, start + left.length)
      if (end < 0) continue
      formulas.push(text.slice(start, end + right.length))
      text = text.slice(0, start) + markerOf(formulas.length - 1) + text.slice(end + right.length)
    }
  }

  // In reverse order, as a formula may contain the marker of an earlier one. With a string as replacement, "$$" would become "$".
  text = formulas.reduceRight((result, formula, index) => result.replaceAll(markerOf(index), () => formula), decodeHtmlEntities(text))
  const unrestored = text.match(MARKERS)
  if (unrestored) console.warn('Warning: Some formula markers were not restored:', unrestored)
  return text.replace(MARKERS, (marker, index: string) => formulas[Number(index)] ?? marker)
}

/** Matches commands that need TeX's large display style. */
const NEEDS_DISPLAY = /\b(left|right|array|equation|align|gather|multline)\b|\bbegin\{\w/

function addRootClass(html: string, className: string) {
  const root = [`<span class="${ROOT_CLASS}"`, `<span class="${ROOT_CLASS} `].find((opening) => html.includes(opening))
  if (!root) return html.replace('<span>', `<span class="${className}">`)
  return html.replace(root, root.replace(ROOT_CLASS, `${ROOT_CLASS} ${className}`))
}

function renderFormula({ data, rawData, display }: MathPiece) {
  const normalised = normalizeMathContent(data)
  if (!normalised.trim()) return rawData
  const { tex, specials } = separateSpecialCharacters(normalised)
  const displayed = display || NEEDS_DISPLAY.test(tex)
  try {
    const html = specials.reduce(
      (output, { htmlEntity }, index) => output.replaceAll(specialPlaceholder(index), () => htmlEntity),
      typeset(tex, displayed),
    )
    if (!html.trim()) {
      console.warn('Empty render result for math:', tex)
      return rawData
    }
    // A formula that was written within a sentence stays there, even if it needs the large display style.
    if (displayed) return display ? html : html.replace('katex-display', 'katex-display tex-in-sentence')
    return tex.includes('\\dfrac') ? addRootClass(html, 'tex-inline-dfrac') : html
  } catch (error) {
    console.error(error, 'Math content:', tex)
    return rawData
  }
}

function renderMathInText(segment: string) {
  const pieces = splitAtDelimiters(segment, defaultDelimiters)
  return pieces.length ? pieces.map((piece) => (piece.type === 'text' ? piece.data : renderFormula(piece))).join('') : segment
}

/**
 * Typesets the TeX formulas in HTML. A formula that fails stays as it is. The result is not sanitised: show it with `RichText`.
 *
 * Each step needs the result of the one before:
 *
 * 1. Decode the entities. Papers also write tags and delimiters as entities: "&lt;p&gt;&#36;x&#36;".
 * 2. Split the HTML into tags and text. A "$" in a tag's attribute begins no formula. In "q<p … >", everything from the "<" to the ">" counts
 *    as a tag, too.
 * 3. Typeset the formulas in the text.
 * 4. Escape each "<" that begins no tag. Before step 3, this would change which formulas are found. After step 5, the "<p" of "q<p" would
 *    have a class.
 * 5. Add classes to the tags, which now include those of the formulas.
 * 6. Replace SVG elements by pictures, which take over their classes.
 */
export function convertTexString(html?: string | null) {
  if (!html) return ''
  const segments = splitHtmlAndText(decodeOutsideFormulas(html))
  const typesetHtml = segments.map(({ type, value }) => (type === 'tag' ? value : renderMathInText(value))).join('')
  return replaceSvgWithImg(addMathClassToSpans(escapeStrayBrackets(typesetHtml)))
}
