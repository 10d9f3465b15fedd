const NAMED = new Map(
  Object.entries({
    lt: '<',
    gt: '>',
    nbsp: ' ',
    amp: '&',
    quot: '"',
    apos: "'",
    copy: '©',
    reg: '®',
    trade: '™',
    times: '×',
    divide: '÷',
    hellip: '…',
    mdash: '—',
    ndash: '–',
  }),
)

const MAX_CODE_POINT = 0x10ffff
const characterOf = (code: number) => (code <= MAX_CODE_POINT ? String.fromCodePoint(code) : undefined)

/**
 * Decodes named entities, then decimal, then hexadecimal ones. Each step decodes the result of the previous one: "&amp;#60;" becomes "<".
 * Without `decodeLtGt`, the entities of "<" and ">" stay.
 */
export function decodeHtmlEntities(text?: string | null, { decodeLtGt = true } = {}) {
  const decoded = (entity: string, character?: string) =>
    character === undefined || (!decodeLtGt && (character === '<' || character === '>')) ? entity : character

  return (text ?? '')
    .replace(/&([a-z]+);/g, (entity, name: string) => decoded(entity, NAMED.get(name)))
    .replace(/&#(\d+);/g, (entity, digits: string) => decoded(entity, characterOf(Number(digits))))
    .replace(/&#x([\da-fA-F]+);/g, (entity, digits: string) => decoded(entity, characterOf(parseInt(digits, 16))))
}
