import { examplesOf, KINDS, sounds, type Sound } from '../../content/sounds'
import { emoji, svg, type Pictures } from '../draw'
import { soundVideoCover } from '../video/sounds'
import { tab } from './lesson'
import { FONT, gradient, letterCard, sparkle, TILE_COLOURS } from './scenery'

const FOLDER = 'data/front-end-assets/pomelind/images/yinbiao'

/** The button of a group of symbols: one of them, and a thing whose name contains its sound. The page writes the group's name below. */
function group(symbol: string, symbolColour: string, emojiName: string, background: keyof typeof TILE_COLOURS) {
  const [light, dark] = TILE_COLOURS[background]
  return svg(
    260,
    220,
    `<defs>${gradient('ground', [0, dark], [0.75, light])}</defs><rect width="260" height="220" rx="32" fill="url(#ground)"/>
    ${letterCard(symbol, symbolColour, 76, 78, -8)}${emoji(emojiName, 134, 54, 88)}${sparkle(146, 32, 11)}`,
  )
}

const STEPS = [
  ['学习', 'open-book'],
  ['跟读', 'studio-microphone'],
  ['点读', 'headphone'],
] as const

/** Symbols that American dictionaries for learners write differently. */
const AMERICAN: Record<string, string> = {
  iː: 'i',
  ɜː: 'ɝ',
  ɑː: 'ɑr',
  ɔː: 'ɔ',
  uː: 'u',
  ɒ: 'ɑ',
  e: 'ɛ',
  eɪ: 'e',
  əʊ: 'o',
  ɪə: 'ɪr',
  eə: 'ɛr',
  ʊə: 'ʊr',
}
/** Colour of each kind of symbol. */
const KIND_COLOURS = ['blue', 'blue', 'teal', 'orange', 'red', 'purple', 'green', 'green'] as const
const COLUMNS = 6
const CELL = { width: 108, height: 116 }

const text = (content: string, x: number, y: number, size: number, colour: string, more = 'text-anchor="middle"') =>
  `<text x="${x}" y="${y}" font-family="${FONT}" font-size="${size}" fill="${colour}" ${more}>${content}</text>`

/** A table of all symbols, grouped by kind, each with an example word. */
function chart(symbolOf: (sound: Sound) => string) {
  let top = 0
  const sections = KINDS.map((name, kind) => {
    const own = sounds.filter((sound) => sound.kind === kind)
    const cells = own.map((sound, index) => {
      const x = (index % COLUMNS) * CELL.width
      const y = top + 60 + Math.floor(index / COLUMNS) * CELL.height
      return `<rect x="${x + 4}" y="${y}" width="100" height="106" rx="20" fill="${TILE_COLOURS[KIND_COLOURS[kind]!][0]}"/>
        ${text(`/${symbolOf(sound)}/`, x + 54, y + 52, 36, '#23272f', 'text-anchor="middle" font-weight="700"')}
        ${text(examplesOf(sound)[0]!.word.name, x + 54, y + 88, 21, '#525a68')}`
    })
    const heading = text(name, 6, top + 40, 30, '#23272f', 'font-weight="700"')
    top += 66 + Math.ceil(own.length / COLUMNS) * CELL.height
    return heading + cells.join('')
  })
  return svg(COLUMNS * CELL.width, top, sections.join(''))
}

const drawings: Pictures = {
  monophthongs: () => group('iː', '#017af6', 'ewe', 'blue'),
  diphthongs: () => group('aɪ', '#0f8f9e', 'kite', 'teal'),
  voiceless: () => group('f', '#e07b0c', 'tropical-fish', 'orange'),
  voiced: () => group('b', '#7046f1', 'honeybee', 'purple'),
  arrow: () =>
    svg(
      32,
      32,
      '<circle cx="16" cy="16" r="16" fill="#fff"/><path d="M13 9l7 7-7 7" fill="none" stroke="#23272f" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>',
    ),
  'video-cover': soundVideoCover,
  // The tables of all symbols: `m` has the American ones, `y` the British ones.
  m: () => chart(({ symbol }) => AMERICAN[symbol] ?? symbol),
  y: () => chart(({ symbol }) => symbol),
}
for (const [index, [name, emojiName]] of STEPS.entries()) {
  drawings[`step-${index + 1}`] = () => tab(name, emojiName, false)
  drawings[`step-${index + 1}-chosen`] = () => tab(name, emojiName, true)
}

/** Pictures of the phonetic symbols and their lessons. */
export const phonetics: Pictures = Object.fromEntries(Object.entries(drawings).map(([name, draw]) => [`${FOLDER}/${name}.png`, draw]))
