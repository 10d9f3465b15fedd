import { parentPort } from 'node:worker_threads'
import { createMp3Encoder } from 'wasm-media-encoders'
import { synthesiseEffect } from './effects'
import { sayJoined, saySound, sayText } from './english'
import type { Recording } from './recording'

/* A worker thread that makes clips. `clips.ts` starts it and sends the requests. */

export interface Clip {
  /** `joined`: several sentences, one a line. `sound`: phonetic symbols. */
  kind: 'text' | 'chinese' | 'joined' | 'sound' | 'effect' | 'video'
  /** The text to speak, the name of a sound effect, or the path of a video. */
  content: string
}

export interface ClipRequest extends Clip {
  id: number
}

export interface ClipReply {
  /** Id of the request. */
  id: number
  bytes?: Uint8Array<ArrayBuffer>
  error?: string
}

const encoder = createMp3Encoder()

async function toMp3({ rate, samples }: Recording) {
  const mp3 = await encoder
  mp3.configure({ sampleRate: rate, channels: 1, bitrate: rate < 32000 ? 48 : 96 })
  // Copied, as the encoder returns its own memory, which the next call overwrites.
  const body = mp3.encode([samples]).slice()
  return new Uint8Array(Buffer.concat([body, mp3.finalize()]))
}

const recorders: Record<Exclude<Clip['kind'], 'video'>, (content: string) => Recording | Promise<Recording>> = {
  text: sayText,
  chinese: async (text) => (await import('./mandarin')).sayChinese(text),
  joined: (lines) => sayJoined(lines.split('\n')),
  sound: saySound,
  effect: synthesiseEffect,
}

async function makeClip({ kind, content }: Clip) {
  if (kind !== 'video') return toMp3(await recorders[kind](content))
  // The video encoders are large, so only the thread that makes videos loads them.
  const [{ encodeVideo }, { filmAt }] = await Promise.all([import('./video/encode'), import('./video/catalogue')])
  return encodeVideo(filmAt(content)!)
}

// Requests are handled one after the other, as they share the encoder.
let lastRequest = Promise.resolve()
parentPort?.on('message', (request: ClipRequest) => {
  const { id } = request
  lastRequest = lastRequest.then(async () => {
    try {
      parentPort!.postMessage({ id, bytes: await makeClip(request) } satisfies ClipReply)
    } catch (error) {
      parentPort!.postMessage({ id, error: String(error) } satisfies ClipReply)
    }
  })
})
