import { createHash } from 'node:crypto'
import { mkdirSync } from 'node:fs'
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { dataFolder } from '../state'
import type { ClipOrder, ClipReply } from './studio'

/*
 * Sounds as mp3, made when they are first asked for. The studio works on a thread of its own, so that no
 * request waits while a word is being said.
 */
type Bytes = Uint8Array<ArrayBuffer>

const MOST_IN_MEMORY = 2000
const clips = new Map<string, Promise<Bytes>>()

let studio: Worker | undefined
let lastId = 0
const waiting = new Map<number, (reply: ClipReply) => void>()

function openStudio() {
  const worker = new Worker(new URL('./studio-thread.mjs', import.meta.url), { execArgv: ['--no-warnings'] })
  worker.on('message', (reply: ClipReply) => {
    waiting.get(reply.id)?.(reply)
    waiting.delete(reply.id)
  })
  worker.on('error', (error) => {
    studio = undefined
    for (const [id, answer] of waiting) answer({ id, error: String(error) })
    waiting.clear()
  })
  worker.unref()
  return worker
}

const record = (order: Omit<ClipOrder, 'id'>) =>
  new Promise<Bytes>((resolve, reject) => {
    studio ??= openStudio()
    const id = ++lastId
    waiting.set(id, ({ clip, error }) => (clip ? resolve(clip) : reject(new Error(error))))
    studio.postMessage({ id, ...order } satisfies ClipOrder)
  })

/** Speech outlives the process where the state does. */
async function speech(order: Omit<ClipOrder, 'id'>, key: string): Promise<Bytes> {
  if (!dataFolder()) return record(order)
  const folder = join(dataFolder(), 'speech')
  const file = join(folder, `${createHash('sha1').update(key).digest('hex')}.mp3`)
  const known = await readFile(file).catch(() => undefined)
  if (known) return new Uint8Array(known)
  const clip = await record(order)
  mkdirSync(folder, { recursive: true })
  await writeFile(file, clip)
  return clip
}

export function clipOf(order: Omit<ClipOrder, 'id'>): Promise<Bytes> {
  const key = `${order.kind} ${order.said}`
  const known = clips.get(key)
  if (known) return known
  const clip = order.kind === 'effect' ? record(order) : speech(order, key)
  clip.catch(() => clips.delete(key))
  if (clips.size >= MOST_IN_MEMORY) clips.delete(clips.keys().next().value!)
  clips.set(key, clip)
  return clip
}
