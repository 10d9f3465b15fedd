import { decodeHtmlEntities } from './entities'

/*
 * Repairs stored formulas. Editors and JSON have doubled their backslashes, and replaced some commands by characters, such as "\times"
 * by "×".
 */

/** A character that the typesetter doesn't know. A placeholder is typeset in its place, and then replaced by `htmlEntity`. */
interface SpecialCharacter {
  char: string
  htmlEntity: string
}

export const specialPlaceholder = (index: number) => `____SPECIAL_CHAR_${index}____`

const LINE_BREAK = '____MATH_TEMP_MARKER____LINE_BREAK____MATH_TEMP_MARKER____'
const QUAD_BACKSLASH = '____MATH_TEMP_MARKER____QUAD_BACKSLASH____MATH_TEMP_MARKER____'

const HAS_LINES = /\\begin\{(aligned|array|[pbv]?matrix|eqnarray|split|cases|alignedat|gathered|multlined)\*?\}/i
const HAS_CASES = /\\begin\{cases\*?\}/i

/** Applies `rewrite` to everything outside `\text{…}`. A `\text{` without an end, or with another `\text{` inside, is rewritten, too. */
function rewriteOutsideText(tex: string, rewrite: (part: string) => string) {
  let result = ''
  let done = 0
  let start = 0
  let depth = 0
  for (const { 0: sign, index } of tex.matchAll(/\\text\{|[{}]/g)) {
    if (sign === '\\text{') {
      start = index
      depth = 1
    } else if (depth && sign === '{') depth++
    else if (depth && --depth === 0) {
      result += rewrite(tex.slice(done, start)) + tex.slice(start, index + 1)
      done = index + 1
    }
  }
  return result + rewrite(tex.slice(done))
}

/** Replaces "×" and "÷" by their commands. "2×a" needs a space in between, or it would become the unknown command `\timesa`. */
const replaceSigns = (tex: string) =>
  tex
    .replace(/[×÷](?=[a-z])/gi, '$& ')
    .replaceAll('×', '\\times')
    .replaceAll('÷', '\\div')

const dropStrayBackslashes = (tex: string) =>
  tex
    .replaceAll('\\\\', '\\')
    .replace(/\\(?=\d)/g, '')
    .replace(/\\([a-z])(?=[=+\-*/\d])/gi, '$1')

/** Repairs a formula of several lines. In it, `\\` is a line break or begins a command, depending on the characters around it. */
function repairLines(tex: string) {
  let marked = tex
    .replace(/([,=\s])\\\\(?=[a-z])/gi, `$1${LINE_BREAK}`)
    .replace(/\\\\(?=&|\\end|[\r\n{]|$)/g, LINE_BREAK)
    .replace(/([,;=}])\\\\(?=[a-z\d])/gi, `$1${LINE_BREAK}`)
  if (HAS_CASES.test(tex)) marked = marked.replace(/([a-z\d+\-*/=])\\\\(?=[a-z\d](?![a-z]))/gi, `$1${LINE_BREAK}`)
  return dropStrayBackslashes(marked.replace(/\\\\(?![a-z])/gi, LINE_BREAK)).replaceAll(LINE_BREAK, '\\\\')
}

const repairOneLine = (tex: string) => dropStrayBackslashes(tex.replace(/\\\\(?=\d)/g, ''))

/** Repairs doubled backslashes. Four in a row are always a line break. */
function repairBackslashes(tex: string) {
  const repair = HAS_LINES.test(tex) ? repairLines : repairOneLine
  return repair(tex.replaceAll('\\\\\\\\', QUAD_BACKSLASH)).replaceAll(QUAD_BACKSLASH, '\\\\')
}

/** Replaces ① to ⑩ and √ by placeholders, and appends a list of them to the formula. */
function replaceSpecialCharacters(tex: string) {
  const list: SpecialCharacter[] = []
  const replaced = rewriteOutsideText(tex, (part) =>
    part.replace(/[①-⑩√]/g, (char) => {
      list.push({ char, htmlEntity: char === '√' ? '&radic;' : `&#${char.charCodeAt(0)};` })
      return `\\text{${specialPlaceholder(list.length - 1)}}`
    }),
  )
  return list.length ? `${replaced}____SPECIAL_CHARS_INFO____${JSON.stringify(list)}____END____` : replaced
}

/** Returns a stored formula, without its delimiters, as TeX that the typesetter accepts. */
export function normalizeMathContent(formula?: string | null) {
  const decoded = decodeHtmlEntities(formula, { decodeLtGt: false })
  const tex = repairBackslashes(rewriteOutsideText(decoded, replaceSigns))
    .replace(/\\_(?=[a-z\d{])/gi, '_')
    .trim()
    .replace(/&lt;|&#60;|&#[xX]3[cC];/g, '<')
    .replace(/&gt;|&#62;|&#[xX]3[eE];/g, '>')
  return replaceSpecialCharacters(tex)
}

/** Separates a normalised formula from the list of special characters at its end. */
export function separateSpecialCharacters(normalised: string): { tex: string; specials: SpecialCharacter[] } {
  const ending = /____SPECIAL_CHARS_INFO____(.*)____END____$/.exec(normalised)
  try {
    if (ending) return { tex: normalised.slice(0, ending.index), specials: [...(JSON.parse(ending[1]!) as SpecialCharacter[])] }
  } catch (error) {
    console.warn('Failed to parse special char placeholders:', error)
  }
  return { tex: normalised, specials: [] }
}
