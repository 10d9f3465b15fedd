import { storyById, type Story, type StoryPicture } from '../../content/albums'
import { stage, STAGE_SIZE } from '../pictures/stage'
import type { Film, Moment, Scene } from './film'

/*
 * The video of a picture story. The main figure of each picture hops once, and the words of its sentence turn blue while they are
 * read.
 */

const [WIDTH, HEIGHT] = [640, 360]
const CAPTION_HEIGHT = 68
const HOP_SECONDS = 0.5

/** Returns the path of a story's video. */
export const storyVideoOf = ({ id }: Story) => `videos/stories/${id}.mp4`

function caption(text: string, speechProgress: number) {
  const words = text.split(' ')
  const readWords = Math.max(0, Math.ceil(speechProgress * words.length))
  return `<rect y="${HEIGHT - CAPTION_HEIGHT}" width="${WIDTH}" height="${CAPTION_HEIGHT}" fill="#fff"/>
  <text x="${WIDTH / 2}" y="${HEIGHT - 24}" font-size="${Math.min(30, 1000 / text.length)}" font-weight="700" text-anchor="middle" fill="#23272f"
    ><tspan fill="#0a6fdc">${words.slice(0, readWords).join(' ')}</tspan> ${words.slice(readWords).join(' ')}</text>`
}

function pictureScene({ setting }: Story, { text, drawings, seconds }: StoryPicture): Scene {
  const draw = ({ time, speechProgress }: Moment) => {
    const hop = time < HOP_SECONDS ? 44 * Math.sin((Math.PI * time) / HOP_SECONDS) : 0
    return `<g transform="scale(${WIDTH / STAGE_SIZE.width})">${stage(setting, drawings, hop)}</g>${caption(text, speechProgress)}`
  }
  return { minSeconds: seconds, says: { text }, draw }
}

export function storyFilmAt(path: string): Film | undefined {
  const story = storyById(/^videos\/stories\/([1-9]\d*)\.mp4$/.exec(path)?.[1])
  return story && { width: WIDTH, height: HEIGHT, scenes: story.pictures.map((picture) => pictureScene(story, picture)) }
}
