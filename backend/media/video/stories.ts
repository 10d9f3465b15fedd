import { storyById, type Story, type StoryPicture } from '../../content/albums'
import { stage, STAGE } from '../pictures/stage'
import type { Film, Moment, Scene } from './film'

/* A picture story: each picture's main figure hops in, and its sentence lights up as it is read. */

const [WIDTH, HEIGHT] = [640, 360]
const CAPTION = 68
const HOP_SECONDS = 0.5

export const storyVideoOf = ({ id }: Story) => `videos/stories/${id}.mp4`

function caption(text: string, said: number) {
  const words = text.split(' ')
  const read = Math.max(0, Math.ceil(said * words.length))
  return `<rect y="${HEIGHT - CAPTION}" width="${WIDTH}" height="${CAPTION}" fill="#fff"/>
  <text x="${WIDTH / 2}" y="${HEIGHT - 24}" font-size="${Math.min(30, 1000 / text.length)}" font-weight="700" text-anchor="middle" fill="#23272f"
    ><tspan fill="#0a6fdc">${words.slice(0, read).join(' ')}</tspan> ${words.slice(read).join(' ')}</text>`
}

function showing({ setting }: Story, { text, drawings, seconds }: StoryPicture): Scene {
  const draw = ({ time, said }: Moment) => {
    const hop = time < HOP_SECONDS ? 44 * Math.sin((Math.PI * time) / HOP_SECONDS) : 0
    return `<g transform="scale(${WIDTH / STAGE.width})">${stage(setting, drawings, hop)}</g>${caption(text, said)}`
  }
  return { seconds, says: { text }, draw }
}

export function storyFilmAt(path: string): Film | undefined {
  const story = storyById(/^videos\/stories\/([1-9]\d*)\.mp4$/.exec(path)?.[1])
  return story && { width: WIDTH, height: HEIGHT, scenes: story.pictures.map((picture) => showing(story, picture)) }
}
