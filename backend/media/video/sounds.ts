import { examplesOf, soundById, type ExampleWord, type Sound } from '../../content/sounds'
import { emoji, svg } from '../draw'
import type { Film, Moment, Scene } from './film'
import { drawMouth, mouthOf, RESTING } from './mouth'

/*
 * The two videos of each phonetic symbol. In "spell", a child says the sound twice. In "study", the child says it once, and example words
 * are shown and read.
 */

const [WIDTH, HEIGHT] = [640, 360]
const MAX_WORDS = 3

/** Returns the path of a video. */
export const soundVideoOf = ({ id }: Sound, kind: 'spell' | 'study') => `videos/sounds/${id}-${kind}.mp4`

const BACKGROUND = `<rect width="${WIDTH}" height="${HEIGHT}" fill="#d9ecff"/>
  <circle cx="610" cy="20" r="120" fill="#c8e3ff"/><circle cx="20" cy="370" r="110" fill="#c8e3ff"/>`

const eye = (x: number) =>
  `<ellipse cx="${x}" cy="-26" rx="11" ry="14" fill="#3b2a26"/><circle cx="${x + 4}" cy="-31" r="4" fill="#fff"/>
  <circle cx="${x * 1.85}" cy="12" r="17" fill="#ffb9ab"/><circle cx="${x * 2.65}" cy="-4" r="21" fill="#ffcfae"/>`

const FACE = `<path d="M-110 200q0-76 110-76t110 76z" fill="#ffb23e"/>
  <circle cx="-116" cy="-104" r="38" fill="#5a3a2c"/><circle cx="116" cy="-104" r="38" fill="#5a3a2c"/>
  <ellipse cy="-30" rx="134" ry="122" fill="#5a3a2c"/><ellipse cy="8" rx="124" ry="128" fill="#ffdcc0"/>${eye(-48)}${eye(48)}
  <path d="M-126-24C-130-170 130-170 126-24 96-44 56-62 34-92 0-62-76-52-126-24z" fill="#5a3a2c"/>
  <path d="M-9 6q9 8 18 0" fill="none" stroke="#e5a582" stroke-width="5" stroke-linecap="round"/>`

const text = (content: string, x: number, y: number, size: number, colour: string) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="700" text-anchor="middle" fill="${colour}">${content}</text>`

const child = (mouth: string, bubble: string) =>
  `${BACKGROUND}<g transform="translate(184 168)">${FACE}<g transform="translate(0 62)">${mouth}</g></g>
  <rect x="372" y="92" width="232" height="156" rx="40" fill="#fff"/><path d="M376 186l-30 34 38-4z" fill="#fff"/>${bubble}`

/** Returns the picture that is shown while a video loads: the child, about to speak. */
export function soundVideoCover() {
  const dots = [444, 488, 532].map((x) => `<circle cx="${x}" cy="170" r="11" fill="#9cc8f5"/>`)
  return svg(WIDTH, HEIGHT, child(drawMouth(RESTING), dots.join('')))
}

/** Returns a scene in which the child says the sound. The mouth opens before the voice begins, and closes some time after its end. */
function childScene({ symbol }: Sound, minSeconds: number): Scene {
  const draw = ({ time, progress, speechProgress }: Moment) => {
    const isSpeaking = speechProgress >= 0 && speechProgress <= 1
    const mouth = mouthOf(symbol, speechProgress, Math.min(time * 5, (1 - progress) * 7 - 0.4))
    return child(drawMouth(mouth), text(`/${symbol}/`, 488, 196, 76, isSpeaking ? '#f2760c' : '#0a6fdc'))
  }
  return { minSeconds, says: { symbols: symbol }, draw }
}

/** Returns a scene that shows and reads an example word. `letters` are those that make the sound. */
function wordScene({ symbol }: Sound, letters: string, { name, british, icon }: ExampleWord): Scene {
  const spelling = name.replace(letters, `<tspan fill="#e0342a">${letters}</tspan>`)
  const draw = ({ time }: Moment) => {
    const size = 190 * Math.min(1, 0.7 + time * 1.5)
    return `${BACKGROUND}<rect x="36" y="40" width="568" height="256" rx="40" fill="#fff"/>${emoji(icon, 164 - size / 2, 168 - size / 2, size)}
      ${text(spelling, 436, 166, Math.min(64, 440 / name.length), '#23272f')}
      ${text(`/${british.replace(symbol, `<tspan fill="#e0342a">${symbol}</tspan>`)}/`, 436, 226, 34, '#667085')}`
  }
  return { minSeconds: 1.6, says: { text: name }, draw }
}

export function soundFilmAt(path: string): Film | undefined {
  const [, id, kind] = /^videos\/sounds\/([1-9]\d*)-(spell|study)\.mp4$/.exec(path) ?? []
  const sound = soundById(id)
  if (!sound) return
  const words = examplesOf(sound).slice(0, MAX_WORDS)
  const rest = kind === 'spell' ? [childScene(sound, 1.5)] : words.map(({ letters, word }) => wordScene(sound, letters, word))
  return { width: WIDTH, height: HEIGHT, scenes: [childScene(sound, 1.5), ...rest] }
}
