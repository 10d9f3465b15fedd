import { parentPort } from 'node:worker_threads'
import { createMp3Encoder } from 'wasm-media-encoders'
import { playEffect } from './effects'
import { sayJoined, saySound, sayText } from './speaker'
import type { Recording } from './recording'

/** A text or a phonetic sound is spoken, an effect is played, the video of a path is shot. */
export interface Clip {
  kind: 'text' | 'chinese' | 'joined' | 'sound' | 'effect' | 'video'
  said: string
}

/** A thread that makes clips. */
export interface ClipOrder extends Clip {
  id: number
}

export interface ClipReply {
  id: number
  clip?: Uint8Array<ArrayBuffer>
  error?: string
}

const encoder = createMp3Encoder()

async function toMp3({ rate, samples }: Recording) {
  const mp3 = await encoder
  mp3.configure({ sampleRate: rate, channels: 1, bitrate: rate < 32000 ? 48 : 96 })
  // The encoder hands out its own memory, which the next call overwrites.
  const body = mp3.encode([samples]).slice()
  return new Uint8Array(Buffer.concat([body, mp3.finalize()]))
}

const makers: Record<Exclude<Clip['kind'], 'video'>, (said: string) => Recording | Promise<Recording>> = {
  text: sayText,
  chinese: async (text) => (await import('./mandarin')).sayChinese(text),
  joined: (lines) => sayJoined(lines.split('\n')),
  sound: saySound,
  effect: playEffect,
}

async function make({ kind, said }: Clip) {
  if (kind !== 'video') return toMp3(await makers[kind](said))
  // Heavy, and of no use to the thread that only speaks.
  const [{ shoot }, { filmAt }] = await Promise.all([import('./video/shoot'), import('./video/catalogue')])
  return shoot(filmAt(said)!)
}

// One after the other: they share the encoder.
let turn = Promise.resolve()
parentPort?.on('message', (order: ClipOrder) => {
  const { id } = order
  turn = turn.then(async () => {
    try {
      parentPort!.postMessage({ id, clip: await make(order) } satisfies ClipReply)
    } catch (error) {
      parentPort!.postMessage({ id, error: String(error) } satisfies ClipReply)
    }
  })
})
