import { createHash } from 'node:crypto'
import { mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { dataFolder, tryToKeep } from '../dataFolder'
import type { Clip, ClipOrder, ClipReply } from './studio'

/*
 * Sounds as mp3 and videos as mp4, made when they are first asked for. The studios have threads of their own,
 * so that no request waits while a word is being said, and no word while a whole text is read or a video is shot.
 */
type Bytes = Uint8Array<ArrayBuffer>

const MOST_IN_MEMORY = 2000
const clips = new Map<string, Promise<Bytes>>()

type Format = 'mp3' | 'mp4'
const formatOf = ({ kind }: Pick<Clip, 'kind'>): Format => (kind === 'video' ? 'mp4' : 'mp3')
const FOLDERS = { mp3: 'speech', mp4: 'videos' }

type Studio = 'short' | 'joined' | 'video'
const studioFor = ({ kind }: Pick<Clip, 'kind'>): Studio => (kind === 'joined' || kind === 'video' ? kind : 'short')
const studios: Partial<Record<Studio, ReturnType<typeof openStudio>>> = {}
let lastId = 0

function openStudio(onBreakdown: () => void) {
  const waiting = new Map<number, (reply: ClipReply) => void>()
  const worker = new Worker(new URL('./studio-thread.mjs', import.meta.url), { execArgv: ['--no-warnings'] })
  worker.on('message', (reply: ClipReply) => {
    waiting.get(reply.id)?.(reply)
    waiting.delete(reply.id)
  })
  worker.on('error', (error) => {
    onBreakdown()
    for (const [id, answer] of waiting) answer({ id, error: String(error) })
    waiting.clear()
  })
  worker.unref()
  return { worker, waiting }
}

const record = (order: Clip) =>
  new Promise<Bytes>((resolve, reject) => {
    const studio = studioFor(order)
    const { worker, waiting } = (studios[studio] ??= openStudio(() => delete studios[studio]))
    const id = ++lastId
    waiting.set(id, ({ clip, error }) => (clip ? resolve(clip) : reject(new Error(error))))
    worker.postMessage({ id, ...order } satisfies ClipOrder)
  })

/** Counted up when a voice or a film changes, so that what was kept before is made anew. */
const EDITION = 2

/** Speech and videos outlive the process where the state does. */
async function kept(order: Clip, key: string): Promise<Bytes> {
  if (!dataFolder()) return record(order)
  const folder = join(dataFolder(), FOLDERS[formatOf(order)])
  const file = join(folder, `${createHash('sha1').update(`${EDITION} ${key}`).digest('hex')}.${formatOf(order)}`)
  const known = await readFile(file).catch(() => undefined)
  if (known) return new Uint8Array(known)
  const clip = await record(order)
  tryToKeep(() => {
    mkdirSync(folder, { recursive: true })
    // Half a recording, left by a crash or a full disk, would be played for good.
    writeFileSync(`${file}.new`, clip)
    renameSync(`${file}.new`, file)
  })
  return clip
}

export function clipOf(order: Clip): Promise<Bytes> {
  const key = `${order.kind} ${order.said}`
  const known = clips.get(key)
  if (known) return known
  const clip = order.kind === 'effect' ? record(order) : kept(order, key)
  clip.catch(() => clips.delete(key))
  if (clips.size >= MOST_IN_MEMORY) clips.delete(clips.keys().next().value!)
  clips.set(key, clip)
  return clip
}
