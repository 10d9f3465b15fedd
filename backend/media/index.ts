import { Hono, type Context } from 'hono'
import { cors } from 'hono/cors'
import { isFromOwnSite } from '../origin'
import { bitmapOf } from './bitmap'
import { clipOf } from './clips'
import { land } from './land'
import { drawPicture } from './pictures'
import { calendar } from './pictures/calendar'
import { controls } from './pictures/controls'
import { home } from './pictures/home'
import { levelMap } from './pictures/level-map'
import { lesson } from './pictures/lesson'
import { me } from './pictures/me'
import { phonetics } from './pictures/phonetics'
import { sentenceLand } from './pictures/sentences'
import { shell } from './pictures/shell'
import { appCodeAt } from './qr'
import { utteranceAt } from './speech'
import type { Clip } from './studio'
import { joinedTextAt } from './texts'
import { keptUpload } from './uploads'
import { filmAt } from './video/catalogue'
import { webPage } from './site'

type Bytes = Uint8Array<ArrayBuffer>

const SOUNDS = 'data/front-end-assets/pomelind/images/tanchuan'
const effects: Record<string, string> = {
  [`${SOUNDS}/rit.mp3`]: 'right',
  [`${SOUNDS}/ron.mp3`]: 'wrong',
  [`${SOUNDS}/chenggong.mp3`]: 'success',
  [`${SOUNDS}/xxl1.mp3`]: 'tap',
  [`${SOUNDS}/guanbg.mp3`]: 'mapMusic',
  [`${SOUNDS}/xxlbg.MP3`]: 'gameMusic',
  [`${SOUNDS}/level-cleared.MP3`]: 'victory',
  'data/front-end-assets/pomelind/images/home/pk-start.mp3': 'countdown',
  'data/front-end-assets/pomelind/images/home/pk-last.mp3': 'lastQuestion',
  'data/front-end-assets/pomelind/images/home/pk-lose.mp3': 'defeat',
}

/** The pages of every day, those with many pictures and the map's scenery must be there at once. */
const quick = { ...shell, ...controls, ...home, ...me, ...calendar, ...lesson, ...phonetics, ...levelMap, ...sentenceLand }

/** A whole file, or the part of it that a player asks for when it seeks. */
function send(context: Context, bytes: Bytes, type: string) {
  const headers = { 'Content-Type': type, 'Cache-Control': 'public, max-age=86400', 'Accept-Ranges': 'bytes' }
  const [range, from, to] = /^bytes=(\d*)-(\d*)$/.exec(context.req.header('range') ?? '') ?? []
  if (!range || (!from && !to)) return context.body(bytes, 200, headers)
  const first = from ? Number(from) : Math.max(bytes.length - Number(to), 0)
  const last = from && to ? Math.min(Number(to), bytes.length - 1) : bytes.length - 1
  if (first > last) return context.body(null, 416, { 'Content-Range': `bytes */${bytes.length}` })
  return context.body(bytes.slice(first, last + 1), 206, { ...headers, 'Content-Range': `bytes ${first}-${last}/${bytes.length}` })
}

/** The sound or the video under a path. */
function clipAt(path: string): Clip | undefined {
  if (Object.hasOwn(effects, path)) return { kind: 'effect', said: effects[path]! }
  return utteranceAt(path) ?? joinedTextAt(path) ?? (filmAt(path) && { kind: 'video', said: path })
}

/** The asset store, the static-file host and the word pictures are one tree here, as their paths never meet. */
async function file(context: Context) {
  const path = decoded(context.req.path.replace(/^\/[^/]+\//, ''))
  const clip = clipAt(path)
  // Making one takes seconds, for which the app's own would have to wait.
  if (clip && !isFromOwnSite(context)) return context.text('Forbidden', 403)
  if (clip) return send(context, await clipOf(clip), clip.kind === 'video' ? 'video/mp4' : 'audio/mpeg')
  const upload = path.startsWith('uploads/') && keptUpload(path.slice('uploads/'.length))
  if (upload) return send(context, upload.bytes, upload.type)
  const drawing = appCodeAt(path, context.req.url) ?? drawPicture(path)
  if (!drawing) return context.notFound()
  // Letters and motion stay with the browser, which has the fonts and the clock.
  if (path in quick && !/<text|<animate|@keyframes/.test(drawing)) return send(context, await bitmapOf(path, drawing), 'image/png')
  return context.body(drawing, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'public, max-age=3600' })
}

function decoded(path: string) {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

export const media = new Hono()
media.get('/oss/map/land.json', cors(), (context) => context.json(land(), 200, { 'Cache-Control': 'public, max-age=86400' }))
for (const host of ['oss', 'files', 'word-pictures']) media.get(`/${host}/*`, cors(), file)

media.get('/site/:page', (context) => {
  const page = webPage(context.req.param('page'))
  return page ? context.html(page) : context.notFound()
})
