import type { Recording } from '../recording'

/** Describes a video: a sequence of drawn scenes, each with or without speech. */
export interface Film {
  /** `width` and `height` are in pixels. The video encoder accepts only even numbers. */
  width: number
  height: number
  scenes: Scene[]
}

export interface Scene {
  /** The scene lasts longer if its speech does. */
  minSeconds: number
  /** The speech: an English text, or phonetic symbols. */
  says?: { text: string } | { symbols: string }
  /** Returns the body of an SVG as large as the film. Text appears in DejaVu Sans, which has no Chinese characters. */
  draw: (moment: Moment) => string
}

export interface Moment {
  /** Seconds since the scene began. */
  time: number
  /** From 0 at the scene's start to 1 at its end. */
  progress: number
  /** From 0 at the start of the speech to 1 at its end; below 0 before it and above 1 after it. Always -1 without speech. */
  speechProgress: number
}

export const FRAME_RATE = 15
/** Seconds of silence before and after the speech of a scene. */
const SPEECH_PADDING = 0.35

/** Returns the drawing of every frame, and the sound track. `speeches` has the recorded speech of each scene. */
export function toFramesAndSound({ scenes }: Film, speeches: (Float32Array | undefined)[], rate: Recording['rate']) {
  const frames: string[] = []
  const speechStarts = scenes.map(({ minSeconds, draw }, index) => {
    const speechSeconds = (speeches[index]?.length ?? 0) / rate
    const count = Math.ceil(Math.max(minSeconds, speechSeconds && speechSeconds + 2 * SPEECH_PADDING) * FRAME_RATE)
    const speechStart = frames.length / FRAME_RATE + SPEECH_PADDING
    for (let frame = 0; frame < count; frame++) {
      const time = frame / FRAME_RATE
      frames.push(draw({ time, progress: frame / count, speechProgress: speechSeconds ? (time - SPEECH_PADDING) / speechSeconds : -1 }))
    }
    return speechStart
  })
  const samples = new Float32Array(Math.ceil((frames.length / FRAME_RATE) * rate))
  speeches.forEach((speech, index) => speech && samples.set(speech, Math.floor(speechStarts[index]! * rate)))
  return { frames, sound: { rate, samples } }
}
