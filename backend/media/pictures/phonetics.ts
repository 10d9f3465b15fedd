import { examplesOf, KINDS, sounds, type Sound } from '../../content/sounds'
import { emoji, svg, type Pictures } from '../draw'
import { soundFilmCover } from '../video/sounds'
import { tab } from './lesson'
import { CUSHIONS, fade, FONT, letterCard, sparkle } from './scenery'

const FOLDER = 'data/front-end-assets/pomelind/images/yinbiao'

/** A group of symbols: one of them beside a thing that it is heard in. The lower edge is left for its name. */
function group(symbol: string, colour: string, drawing: string, cushion: keyof typeof CUSHIONS) {
  const [light, deep] = CUSHIONS[cushion]
  return svg(
    260,
    220,
    `<defs>${fade('ground', [0, deep], [0.75, light])}</defs><rect width="260" height="220" rx="32" fill="url(#ground)"/>
    ${letterCard(symbol, colour, 76, 78, -8)}${emoji(drawing, 134, 54, 88)}${sparkle(146, 32, 11)}`,
  )
}

const STEPS = [
  ['学习', 'open-book'],
  ['跟读', 'studio-microphone'],
  ['点读', 'headphone'],
] as const

/** How American dictionaries for learners write the sounds that differ. */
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
const CHART_TONES = ['blue', 'blue', 'teal', 'orange', 'red', 'purple', 'green', 'green'] as const
const COLUMNS = 6
const CELL = { width: 108, height: 116 }

const text = (content: string, x: number, y: number, size: number, colour: string, more = 'text-anchor="middle"') =>
  `<text x="${x}" y="${y}" font-family="${FONT}" font-size="${size}" fill="${colour}" ${more}>${content}</text>`

/** All symbols by their kind, each over a word. */
function chart(written: (sound: Sound) => string) {
  let top = 0
  const sections = KINDS.map((name, kind) => {
    const own = sounds.filter((sound) => sound.kind === kind)
    const cells = own.map((sound, index) => {
      const x = (index % COLUMNS) * CELL.width
      const y = top + 60 + Math.floor(index / COLUMNS) * CELL.height
      return `<rect x="${x + 4}" y="${y}" width="100" height="106" rx="20" fill="${CUSHIONS[CHART_TONES[kind]!][0]}"/>
        ${text(`/${written(sound)}/`, x + 54, y + 52, 36, '#23272f', 'text-anchor="middle" font-weight="700"')}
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
  'video-cover': soundFilmCover,
  m: () => chart(({ symbol }) => AMERICAN[symbol] ?? symbol),
  y: () => chart(({ symbol }) => symbol),
}
for (const [index, [name, drawing]] of STEPS.entries()) {
  drawings[`step-${index + 1}`] = () => tab(name, drawing, false)
  drawings[`step-${index + 1}-chosen`] = () => tab(name, drawing, true)
}

/** The chart's groups, the lesson's steps and the two charts as pictures. */
export const phonetics: Pictures = Object.fromEntries(Object.entries(drawings).map(([name, draw]) => [`${FOLDER}/${name}.png`, draw]))
