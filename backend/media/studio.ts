import { parentPort } from 'node:worker_threads'
import { createMp3Encoder } from 'wasm-media-encoders'
import { playEffect } from './effects'
import { sayPhones, sayText } from './speaker'
import { phonesOf } from './phones'
import type { Recording } from './recording'

/** A thread that makes sounds: a text or a phonetic sound is spoken, an effect is played. */
export interface ClipOrder {
  id: number
  kind: 'text' | 'sound' | 'effect'
  said: string
}

export interface ClipReply {
  id: number
  clip?: Uint8Array<ArrayBuffer>
  error?: string
}

const encoder = createMp3Encoder()

async function toMp3({ rate, samples }: Recording) {
  const mp3 = await encoder
  mp3.configure({ sampleRate: rate, channels: 1, bitrate: rate === 16000 ? 48 : 96 })
  // The encoder hands out its own memory, which the next call overwrites.
  const body = mp3.encode([samples]).slice()
  return new Uint8Array(Buffer.concat([body, mp3.finalize()]))
}

const makers: Record<ClipOrder['kind'], (said: string) => Recording | Promise<Recording>> = {
  text: sayText,
  sound: (symbols) => sayPhones(phonesOf(symbols)),
  effect: playEffect,
}

// One after the other: they share the encoder.
let turn = Promise.resolve()
parentPort?.on('message', ({ id, kind, said }: ClipOrder) => {
  turn = turn.then(async () => {
    try {
      parentPort!.postMessage({ id, clip: await toMp3(await makers[kind](said)) } satisfies ClipReply)
    } catch (error) {
      parentPort!.postMessage({ id, error: String(error) } satisfies ClipReply)
    }
  })
})
