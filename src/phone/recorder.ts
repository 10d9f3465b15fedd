import { keepFile, releaseFile } from './files'
import workletUrl from './recorder-worklet.js?url'

interface RecorderOptions {
  /** Longest recording in milliseconds; reaching it stops the recorder. */
  duration?: number
  sampleRate?: 16000 | 22050 | 44100 | 48000
  bitRate?: number
}

export interface RecordedFile {
  path: string
  size: number
  duration: number
}

export interface Recording {
  /** Settles once the microphone hears; not before the user has allowed it, and never when it fails. */
  started: Promise<void>
  /** The mp3 file, after `stop` or at the time limit. Rejects when the microphone fails. */
  file: Promise<RecordedFile>
  stop: () => void
  /** Ends the recording and throws it away: `file` never settles. */
  discard: () => void
}

/** Older recordings are forgotten. A page may keep one for each sentence of a long text, and each be read several times. */
const KEPT_FILES = 100
const kept: string[] = []

let running: Recording | undefined

/** However late it opens: the rest of the recorder may have failed before. */
async function turnOff(microphone: Promise<MediaStream>) {
  const stream = await microphone.catch(() => undefined)
  for (const track of stream?.getTracks() ?? []) track.stop()
}

/** Records the microphone, one channel. The phone has one recorder: a new recording discards the old one. */
export function record({ duration = 10000, sampleRate = 16000, bitRate = 96000 }: RecorderOptions = {}): Recording {
  running?.discard()
  let finish = () => {}
  let discarded = false
  const stopped = new Promise<void>((resolve) => (finish = resolve))
  let begin = () => {}
  const started = new Promise<void>((resolve) => (begin = resolve))
  let limit: ReturnType<typeof setTimeout> | undefined

  const capture = async () => {
    const microphone = navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1, echoCancellation: false } })
    void stopped.then(() => turnOff(microphone))
    const [{ createMp3Encoder }, stream] = await Promise.all([import('./mp3'), microphone])
    const context = new AudioContext({ sampleRate })
    try {
      const encoder = await createMp3Encoder()
      encoder.configure({ channels: 1, sampleRate, bitrate: (bitRate / 1000) as 96 })
      await context.audioWorklet.addModule(workletUrl)
      const tap = new AudioWorkletNode(context, 'tap', { numberOfOutputs: 0 })
      const parts: BlobPart[] = []
      tap.port.onmessage = ({ data }: MessageEvent<Float32Array>) => parts.push(encoder.encode([data]).slice())
      context.createMediaStreamSource(stream).connect(tap)
      await context.resume()
      const startedAt = performance.now()
      limit = setTimeout(() => finish(), duration)
      begin()
      await stopped
      parts.push(encoder.finalize().slice())
      const file = new Blob(parts, { type: 'audio/mpeg' })
      const path = keepFile(file, 'recording.mp3')
      if (kept.push(path) > KEPT_FILES) releaseFile(kept.shift()!)
      return { path, size: file.size, duration: Math.min(duration, performance.now() - startedAt) }
    } finally {
      void context.close()
    }
  }

  const recording: Recording = {
    started,
    file: new Promise((resolve, reject) => {
      const settle = (act: () => void) => {
        finish()
        clearTimeout(limit)
        if (running === recording) running = undefined
        if (!discarded) act()
      }
      capture().then(
        (file) => settle(() => resolve(file)),
        (error: unknown) => settle(() => reject(error as Error)),
      )
    }),
    stop: () => finish(),
    discard() {
      discarded = true
      finish()
    },
  }
  running = recording
  return recording
}
