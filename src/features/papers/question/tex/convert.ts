import { escapeStrayBrackets } from '@/shared/rich-text/brackets'
import { defaultDelimiters, findEndOfMath, placesOf, splitAtDelimiters, splitHtmlAndText, type MathPiece } from './delimiters'
import { decodeHtmlEntities } from './entities'
import { addMathClassToSpans, replaceSvgWithImg } from './markup'
import { normalizeMathContent, specialPlaceholder, takeSpecialCharacters } from './normalise'
import { ROOT_CLASS, typeset } from './typesetter'

const markerOf = (index: number) => `____FORMULA_MARKER_${index}____`
const MARKERS = /____FORMULA_MARKER_(\d+)____/g

/** Decodes the text around the formulas. These keep their references: a bare "<" would hide their end. */
function decodeAroundFormulas(html: string) {
  const formulas: string[] = []
  let text = html
  for (const { left, right } of defaultDelimiters) {
    for (const start of placesOf(left, text).reverse()) {
      const end = findEndOfMath(right, text, start + left.length)
      if (end < 0) continue
      formulas.push(text.slice(start, end + right.length))
      text = text.slice(0, start) + markerOf(formulas.length - 1) + text.slice(end + right.length)
    }
  }

  // Latest first, as it may hold an earlier marker; by a function, as a replacement text would turn "$$" into "$".
  text = formulas.reduceRight((shown, formula, index) => shown.replaceAll(markerOf(index), () => formula), decodeHtmlEntities(text))
  const left = text.match(MARKERS)
  if (left) console.warn('Warning: Some formula markers were not restored:', left)
  return text.replace(MARKERS, (marker, place: string) => formulas[Number(place)] ?? marker)
}

const NEEDS_DISPLAY = /\b(left|right|array|equation|align|gather|multline)\b|\bbegin\{\w/

function markRoot(html: string, added: string) {
  const root = [`<span class="${ROOT_CLASS}"`, `<span class="${ROOT_CLASS} `].find((opening) => html.includes(opening))
  if (!root) return html.replace('<span>', `<span class="${added}">`)
  return html.replace(root, root.replace(ROOT_CLASS, `${ROOT_CLASS} ${added}`))
}

function renderFormula({ data, rawData, display }: MathPiece) {
  const normalised = normalizeMathContent(data)
  if (!normalised.trim()) return rawData
  const { tex, specials } = takeSpecialCharacters(normalised)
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
    // Written within a sentence, a formula stays there also when it is set large.
    if (displayed) return display ? html : html.replace('katex-display', 'katex-display tex-in-sentence')
    return tex.includes('\\dfrac') ? markRoot(html, 'tex-inline-dfrac') : html
  } catch (error) {
    console.error(error, 'Math content:', tex)
    return rawData
  }
}

function renderMathInText(segment: string) {
  const pieces = splitAtDelimiters(segment, defaultDelimiters)
  return pieces.length ? pieces.map((piece) => (piece.type === 'text' ? piece.data : renderFormula(piece))).join('') : segment
}

/** HTML with TeX formulas as HTML for `RichText`, which alone makes it harmless. A formula that fails stays as its text. */
export function convertTexString(html?: string | null) {
  if (!html) return ''
  const segments = splitHtmlAndText(decodeAroundFormulas(html))
  const rendered = segments.map(({ type, value }) => (type === 'tag' ? value : renderMathInText(value)))
  // Not sooner, or formulas behind a bare "<" would be set, too; not later, or "q<p" would get a paragraph's class.
  return replaceSvgWithImg(addMathClassToSpans(escapeStrayBrackets(rendered.join(''))))
}
