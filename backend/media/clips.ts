import { createHash } from 'node:crypto'
import { mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { dataFolder, tryToSave } from '../dataFolder'
import type { Clip, ClipReply, ClipRequest } from './clipWorker'

/*
 * Clips are sounds (mp3) and videos (mp4), made when they are first requested. This takes seconds, so worker threads do it: one
 * for words and other short sounds, one for long texts and one for videos. A word never waits for a video.
 */
type Bytes = Uint8Array<ArrayBuffer>

const MAX_CLIPS_IN_MEMORY = 2000
const clips = new Map<string, Promise<Bytes>>()

type Format = 'mp3' | 'mp4'
const formatOf = ({ kind }: Pick<Clip, 'kind'>): Format => (kind === 'video' ? 'mp4' : 'mp3')
const FOLDERS = { mp3: 'speech', mp4: 'videos' }

type WorkerName = 'short' | 'joined' | 'video'
const workerFor = ({ kind }: Pick<Clip, 'kind'>): WorkerName => (kind === 'joined' || kind === 'video' ? kind : 'short')
const workers: Partial<Record<WorkerName, ReturnType<typeof startWorker>>> = {}
let lastId = 0

function startWorker(onCrash: () => void) {
  /** What to do with the replies to pending requests, by the request's id. */
  const handlers = new Map<number, (reply: ClipReply) => void>()
  const worker = new Worker(new URL('./clipWorkerStart.mjs', import.meta.url), { execArgv: ['--no-warnings'] })
  worker.on('message', (reply: ClipReply) => {
    handlers.get(reply.id)?.(reply)
    handlers.delete(reply.id)
  })
  worker.on('error', (error) => {
    onCrash()
    for (const [id, handle] of handlers) handle({ id, error: String(error) })
    handlers.clear()
  })
  worker.unref()
  return { worker, handlers }
}

const makeClip = (clip: Clip) =>
  new Promise<Bytes>((resolve, reject) => {
    const name = workerFor(clip)
    const { worker, handlers } = (workers[name] ??= startWorker(() => delete workers[name]))
    const id = ++lastId
    handlers.set(id, ({ bytes, error }) => (bytes ? resolve(bytes) : reject(new Error(error))))
    worker.postMessage({ id, ...clip } satisfies ClipRequest)
  })

/** Increase this when a voice or a video changes: clips of older versions in the data folder are then ignored. */
const VERSION = 2

/** Reads a clip from the data folder, or makes and stores it. Without a data folder, the clip is only made. */
async function readOrMakeClip(clip: Clip, key: string): Promise<Bytes> {
  if (!dataFolder()) return makeClip(clip)
  const folder = join(dataFolder(), FOLDERS[formatOf(clip)])
  const file = join(folder, `${createHash('sha1').update(`${VERSION} ${key}`).digest('hex')}.${formatOf(clip)}`)
  const stored = await readFile(file).catch(() => undefined)
  if (stored) return new Uint8Array(stored)
  const bytes = await makeClip(clip)
  tryToSave(() => {
    mkdirSync(folder, { recursive: true })
    // Write to a temporary file first: after a crash or on a full disk, an incomplete clip would otherwise be stored and played.
    writeFileSync(`${file}.new`, bytes)
    renameSync(`${file}.new`, file)
  })
  return bytes
}

/** Returns the mp3 or mp4 file of a clip. */
export function clipOf(clip: Clip): Promise<Bytes> {
  const key = `${clip.kind} ${clip.content}`
  const cached = clips.get(key)
  if (cached) return cached
  const bytes = clip.kind === 'effect' ? makeClip(clip) : readOrMakeClip(clip, key)
  bytes.catch(() => clips.delete(key))
  if (clips.size >= MAX_CLIPS_IN_MEMORY) clips.delete(clips.keys().next().value!)
  clips.set(key, bytes)
  return bytes
}
