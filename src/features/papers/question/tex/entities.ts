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

const LAST_CODE_POINT = 0x10ffff
const characterOf = (code: number) => (code <= LAST_CODE_POINT ? String.fromCodePoint(code) : undefined)

/** Named, then decimal, then hexadecimal references; each pass sees what the one before made. */
export function decodeHtmlEntities(text?: string | null, { decodeLtGt = true } = {}) {
  const decoded = (reference: string, character?: string) =>
    character === undefined || (!decodeLtGt && (character === '<' || character === '>')) ? reference : character

  return (text ?? '')
    .replace(/&([a-z]+);/g, (reference, name: string) => decoded(reference, NAMED.get(name)))
    .replace(/&#(\d+);/g, (reference, digits: string) => decoded(reference, characterOf(Number(digits))))
    .replace(/&#x([\da-fA-F]+);/g, (reference, digits: string) => decoded(reference, characterOf(parseInt(digits, 16))))
}
