import { keepFile, releaseFile } from './files'
import { loadPart } from './pages'
// A file of its own: the Content Security Policy in README.md forbids scripts in `data:` addresses.
import workletUrl from './recorder-worklet.js?url&no-inline'

interface RecorderOptions {
  /** The recorder stops after this time. */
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
  /** Resolves when the microphone records, after the user has allowed it. Never settles if it fails. */
  started: Promise<void>
  /** Resolves with the mp3 file after `stop` or at the time limit. Rejects if the microphone fails. */
  file: Promise<RecordedFile>
  stop: () => void
  /** Stops the recording and deletes it: `file` never settles. */
  discard: () => void
}

/** Older recordings are deleted. A long text may need this many: one for each sentence, and some are read several times. */
const MAX_KEPT_FILES = 100
const kept: string[] = []

let running: Recording | undefined

/** Turns the microphone off. If it isn't open yet, waits for it: the recording may end before. */
async function turnOff(microphone: Promise<MediaStream>) {
  const stream = await microphone.catch(() => undefined)
  for (const track of stream?.getTracks() ?? []) track.stop()
}

/** Records the microphone in mono. Only one recording runs at a time: a new one discards the previous one. */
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
    const [{ createMp3Encoder }, stream] = await Promise.all([loadPart(() => import('./mp3')), microphone])
    const context = new AudioContext({ sampleRate })
    try {
      const [encoder] = await Promise.all([createMp3Encoder(), context.audioWorklet.addModule(workletUrl)])
      encoder.configure({ channels: 1, sampleRate, bitrate: (bitRate / 1000) as 96 })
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
      if (kept.push(path) > MAX_KEPT_FILES) releaseFile(kept.shift()!)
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
