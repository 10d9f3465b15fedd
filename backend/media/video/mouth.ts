/** A mouth from the front, in pixels. */
interface Mouth {
  /** From corner to corner, and between the lips. */
  width: number
  gap: number
  /** How far the teeth show. */
  upper: number
  lower: number
  /** How much of the gap the tongue fills, 0 to 1. */
  tongue: number
  /** How far its tip comes out between the teeth. */
  tip: number
}

const mouth = (width: number, gap: number, upper: number, lower: number, tongue: number, tip = 0): Mouth => ({
  width,
  gap,
  upper,
  lower,
  tongue,
  tip,
})

export const RESTING = mouth(104, 0, 0, 0, 0)
const PRESSED = mouth(92, 0, 0, 0, 0)
const SMILING = mouth(140, 22, 9, 7, 0.6)
const NARROW = mouth(120, 30, 10, 7, 0.55)
const LOOSE = mouth(104, 36, 9, 4, 0.4)
const HALF_OPEN = mouth(124, 46, 11, 6, 0.45)
const WIDE_OPEN = mouth(104, 78, 11, 0, 0.25)
const ROUND = mouth(62, 54, 5, 0, 0.2)
const POUTING = mouth(54, 32, 3, 0, 0.2)
const TINY = mouth(36, 24, 0, 0, 0)
const TONGUE_UP = mouth(108, 38, 11, 5, 0.95)
const TONGUE_BACK = mouth(106, 44, 10, 6, 0.2)
const TEETH_ON_LIP = mouth(112, 16, 18, 0, 0)
const TEETH_CLOSED = mouth(126, 26, 12, 12, 0)
const TEETH_POUTING = mouth(72, 34, 15, 15, 0)
const TONGUE_OUT = mouth(112, 30, 11, 9, 0.7, 20)

/** The shapes that the mouth goes through, and the sounds that are made so. */
const MOVES: [symbols: string, ...shapes: Mouth[]][] = [
  ['iː', SMILING],
  ['ɪ', NARROW],
  ['ɜː ə h', LOOSE],
  ['e', HALF_OPEN],
  ['æ', mouth(134, 66, 12, 6, 0.4)],
  ['ʌ', mouth(106, 54, 10, 3, 0.3)],
  ['ɑː', WIDE_OPEN],
  ['ɒ', mouth(80, 68, 7, 0, 0.2)],
  ['ɔː', ROUND],
  ['ʊ', POUTING],
  ['uː', TINY],
  ['eɪ', HALF_OPEN, NARROW],
  ['aɪ', WIDE_OPEN, NARROW],
  ['ɔɪ', ROUND, NARROW],
  ['aʊ', WIDE_OPEN, POUTING],
  ['əʊ', LOOSE, POUTING],
  ['ɪə', NARROW, LOOSE],
  ['eə', HALF_OPEN, LOOSE],
  ['ʊə', POUTING, LOOSE],
  ['p b', PRESSED, LOOSE, LOOSE],
  ['m', PRESSED, PRESSED, LOOSE],
  ['t d', TONGUE_UP, LOOSE],
  ['n l', TONGUE_UP],
  ['k g ŋ', TONGUE_BACK],
  ['f v', TEETH_ON_LIP],
  ['s z ts dz', TEETH_CLOSED],
  ['θ ð', TONGUE_OUT],
  ['ʃ ʒ tʃ dʒ', TEETH_POUTING],
  ['tr dr', TEETH_POUTING, POUTING],
  ['r', mouth(66, 34, 8, 4, 0.75)],
  ['j', SMILING, LOOSE],
  ['w', TINY, LOOSE],
]

function between(one: Mouth, other: Mouth, part: number): Mouth {
  const at = (name: keyof Mouth) => Math.round((one[name] + (other[name] - one[name]) * part) * 100) / 100
  return mouth(at('width'), at('gap'), at('upper'), at('lower'), at('tongue'), at('tip'))
}

const clampToShare = (value: number) => Math.min(Math.max(value, 0), 1)

/** The mouth when `said` of a sound has been said; `ready` tells how far it has left its rest. Both count from 0 to 1. */
export function mouthOf(symbol: string, said: number, ready: number) {
  const [, ...shapes] = MOVES.find(([symbols]) => symbols.split(' ').includes(symbol))!
  const way = clampToShare(said) * (shapes.length - 1)
  return between(RESTING, between(shapes[Math.floor(way)]!, shapes[Math.ceil(way)]!, way % 1), clampToShare(ready))
}

/** Around the origin. */
export function drawMouth({ width, gap, upper, lower, tongue, tip }: Mouth) {
  const [corner, top, bottom] = [width / 2, -gap * 0.4, gap * 0.6]
  // The narrower a mouth, the rounder its corners; a wide one smiles, above all when it is closed.
  const bend = corner * Math.min(1, 0.35 + 30 / width)
  const lift = -Math.max(0, width - 80) / 9 - Math.max(0, width - 90) * Math.max(0, 0.7 - gap / 20)
  const curve = (y: number) => lift + (y - lift) / 0.75
  const opening = `M${-corner} ${lift}C${-bend} ${curve(top)} ${bend} ${curve(top)} ${corner} ${lift}C${bend} ${curve(bottom)} ${-bend} ${curve(bottom)} ${-corner} ${lift}z`
  const teeth = (y: number, height: number) => `<rect x="-52" y="${y}" width="104" height="${height}" rx="5" fill="#fff"/>`
  return `<clipPath id="opening"><path d="${opening}"/></clipPath>
    <path d="${opening}" fill="#5c1a2b" stroke="#ee7c86" stroke-width="20" stroke-linejoin="round"/>
    <path d="${opening}" fill="#5c1a2b" stroke="#b8485a" stroke-width="2.500" stroke-linejoin="round"/>
    <g clip-path="url(#opening)">
      <ellipse cy="${bottom}" rx="${corner * 0.66}" ry="${gap * tongue}" fill="#f2677c"/>
      ${teeth(bottom - lower, lower + 8)}${teeth(top - 8, upper + 8)}
    </g>
    ${tip ? `<path d="M-26 ${top + upper}c0 ${tip * 1.5} 52 ${tip * 1.5} 52 0z" fill="#f2677c" stroke="#c9455d" stroke-width="2"/>` : ''}`
}
