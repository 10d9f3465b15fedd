import { Hono, type Context } from 'hono'
import { cors } from 'hono/cors'
import { isFromOwnSite } from '../origin'
import { bitmapOf } from './bitmap'
import { clipOf } from './clips'
import { loadLand } from './land'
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
import { appQrCodeAt } from './qr'
import { utteranceAt } from './speech'
import type { Clip } from './clipWorker'
import { joinedTextAt } from './texts'
import { findUpload } from './uploads'
import { filmAt } from './video/catalogue'
import { webPage } from './site'

type Bytes = Uint8Array<ArrayBuffer>

const SOUND_FOLDER = 'data/front-end-assets/pomelind/images/tanchuan'
/** Names of the sound effects, by path. */
const effectNames: Record<string, string> = {
  [`${SOUND_FOLDER}/rit.mp3`]: 'right',
  [`${SOUND_FOLDER}/ron.mp3`]: 'wrong',
  [`${SOUND_FOLDER}/chenggong.mp3`]: 'success',
  [`${SOUND_FOLDER}/xxl1.mp3`]: 'tap',
  [`${SOUND_FOLDER}/guanbg.mp3`]: 'mapMusic',
  [`${SOUND_FOLDER}/xxlbg.MP3`]: 'gameMusic',
  [`${SOUND_FOLDER}/level-cleared.MP3`]: 'victory',
  'data/front-end-assets/pomelind/images/home/pk-start.mp3': 'countdown',
  'data/front-end-assets/pomelind/images/home/pk-last.mp3': 'lastQuestion',
  'data/front-end-assets/pomelind/images/home/pk-lose.mp3': 'defeat',
}

/**
 * Pictures that are sent as bitmaps, as these appear faster than SVG drawings: those of the most used pages, of pages with many
 * pictures, and the landscape of the level maps.
 */
const bitmapPictures = { ...shell, ...controls, ...home, ...me, ...calendar, ...lesson, ...phonetics, ...levelMap, ...sentenceLand }

/** Sends a whole file, or the part named in the request's `Range` header: players request parts when they seek. */
function sendFile(context: Context, bytes: Bytes, type: string) {
  const headers = { 'Content-Type': type, 'Cache-Control': 'public, max-age=86400', 'Accept-Ranges': 'bytes' }
  const [range, from, to] = /^bytes=(\d*)-(\d*)$/.exec(context.req.header('range') ?? '') ?? []
  if (!range || (!from && !to)) return context.body(bytes, 200, headers)
  const first = from ? Number(from) : Math.max(bytes.length - Number(to), 0)
  const last = from && to ? Math.min(Number(to), bytes.length - 1) : bytes.length - 1
  if (first > last) return context.body(null, 416, { 'Content-Range': `bytes */${bytes.length}` })
  return context.body(bytes.slice(first, last + 1), 206, { ...headers, 'Content-Range': `bytes ${first}-${last}/${bytes.length}` })
}

/** Returns the sound or video under `path`, or undefined if it names neither. */
function clipAt(path: string): Clip | undefined {
  if (Object.hasOwn(effectNames, path)) return { kind: 'effect', content: effectNames[path]! }
  return utteranceAt(path) ?? joinedTextAt(path) ?? (filmAt(path) && { kind: 'video', content: path })
}

/**
 * Answers requests to the asset store, the static-file host and the word-picture host. All three serve the same files here, as no
 * path stands for different files on two hosts.
 */
async function serveFile(context: Context) {
  const path = decodePath(context.req.path.replace(/^\/[^/]+\//, ''))
  // A proxy that forwards only "/oss/data/" also lets "/oss/speech/…/..%2f..%2fdata/…" pass.
  if (path.includes('../')) return context.notFound()
  const clip = clipAt(path)
  // Making a clip takes seconds. If other web sites could request clips, the app would have to wait for its own.
  if (clip && !isFromOwnSite(context)) return context.text('Forbidden', 403)
  if (clip) return sendFile(context, await clipOf(clip), clip.kind === 'video' ? 'video/mp4' : 'audio/mpeg')
  const upload = path.startsWith('uploads/') && findUpload(path.slice('uploads/'.length))
  if (upload) return sendFile(context, upload.bytes, upload.type)
  const drawing = appQrCodeAt(path, context.req.url) ?? drawPicture(path)
  if (!drawing) return context.notFound()
  // Drawings with text or animations are sent as SVG: the bitmap renderer has no fonts and draws a single frame.
  if (path in bitmapPictures && !/<text|<animate|@keyframes/.test(drawing))
    return sendFile(context, await bitmapOf(path, drawing), 'image/png')
  return context.body(drawing, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'public, max-age=3600' })
}

/** Decodes a path: "a%20b" → "a b". Returns an invalid path unchanged. */
function decodePath(path: string) {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

export const media = new Hono()
media.get('/oss/map/land.json', cors(), (context) => context.json(loadLand(), 200, { 'Cache-Control': 'public, max-age=86400' }))
for (const host of ['oss', 'files', 'word-pictures']) media.get(`/${host}/*`, cors(), serveFile)

media.get('/site/:page', (context) => {
  const page = webPage(context.req.param('page'))
  return page ? context.html(page) : context.notFound()
})
