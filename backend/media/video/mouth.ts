/** A mouth seen from the front. Lengths are in pixels. */
interface Mouth {
  width: number
  /** Distance between the lips. */
  gap: number
  /** Visible height of the upper and the lower teeth. */
  upperTeeth: number
  lowerTeeth: number
  /** How much of the gap the tongue fills, 0 to 1. */
  tongue: number
  /** How far the tip of the tongue comes out between the teeth. */
  tongueTip: number
}

const mouth = (width: number, gap: number, upperTeeth: number, lowerTeeth: number, tongue: number, tongueTip = 0): Mouth => ({
  width,
  gap,
  upperTeeth,
  lowerTeeth,
  tongue,
  tongueTip,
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

/** Phonetic symbols, and the sequence of mouth shapes with which they are said. */
const SHAPES: [symbols: string, ...shapes: Mouth[]][] = [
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

/** Returns `from` for a `progress` of 0, `to` for 1, and a shape between them for other values. */
function interpolate(from: Mouth, to: Mouth, progress: number): Mouth {
  const at = (name: keyof Mouth) => Math.round((from[name] + (to[name] - from[name]) * progress) * 100) / 100
  return mouth(at('width'), at('gap'), at('upperTeeth'), at('lowerTeeth'), at('tongue'), at('tongueTip'))
}

const clampToOne = (value: number) => Math.min(Math.max(value, 0), 1)

/**
 * Returns the mouth at a moment of saying a phonetic symbol. `speechProgress` is how much of the sound has been said. `opening` is 0 for a
 * resting mouth and 1 for one that has taken the shape of the sound. Values outside 0 to 1 are clamped.
 */
export function mouthOf(symbol: string, speechProgress: number, opening: number) {
  const [, ...shapes] = SHAPES.find(([symbols]) => symbols.split(' ').includes(symbol))!
  const position = clampToOne(speechProgress) * (shapes.length - 1)
  return interpolate(RESTING, interpolate(shapes[Math.floor(position)]!, shapes[Math.ceil(position)]!, position % 1), clampToOne(opening))
}

/** Draws a mouth with its middle at the origin. */
export function drawMouth({ width, gap, upperTeeth, lowerTeeth, tongue, tongueTip }: Mouth) {
  const [corner, top, bottom] = [width / 2, -gap * 0.4, gap * 0.6]
  // A narrow mouth is rounder. A wide one smiles, most of all when it is nearly closed.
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
      ${teeth(bottom - lowerTeeth, lowerTeeth + 8)}${teeth(top - 8, upperTeeth + 8)}
    </g>
    ${tongueTip ? `<path d="M-26 ${top + upperTeeth}c0 ${tongueTip * 1.5} 52 ${tongueTip * 1.5} 52 0z" fill="#f2677c" stroke="#c9455d" stroke-width="2"/>` : ''}`
}
