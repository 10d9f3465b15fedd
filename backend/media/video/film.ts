import type { Recording } from '../recording'

/** What a video is made from: drawn scenes, one after the other, in each of which something may be said. */
export interface Film {
  /** Pixels, both even. */
  width: number
  height: number
  scenes: Scene[]
}

export interface Scene {
  /** It lasts longer where its speech needs more. */
  seconds: number
  /** English, or a sound in phonetic symbols. */
  says?: { text: string } | { symbols: string }
  /** The inside of an SVG of the film's size. Its letters are set in DejaVu Sans, which has no Chinese. */
  draw: (moment: Moment) => string
}

export interface Moment {
  /** Seconds since the scene began. */
  time: number
  /** How much of the scene has passed, 0 to 1. */
  progress: number
  /** How much has been said: below 0 before the voice begins, above 1 after its end. */
  said: number
}

export const FRAME_RATE = 15
/** Seconds of silence before and after a scene's speech. */
const BREATH = 0.35

/** The drawing of every frame, and one sound track with each scene's speech in its place. */
export function layOut({ scenes }: Film, voices: (Float32Array | undefined)[], rate: Recording['rate']) {
  const frames: string[] = []
  const cues = scenes.map(({ seconds, draw }, index) => {
    const spoken = (voices[index]?.length ?? 0) / rate
    const count = Math.ceil(Math.max(seconds, spoken && spoken + 2 * BREATH) * FRAME_RATE)
    const cue = frames.length / FRAME_RATE + BREATH
    for (let frame = 0; frame < count; frame++) {
      const time = frame / FRAME_RATE
      frames.push(draw({ time, progress: frame / count, said: spoken ? (time - BREATH) / spoken : -1 }))
    }
    return cue
  })
  const samples = new Float32Array(Math.ceil((frames.length / FRAME_RATE) * rate))
  voices.forEach((voice, index) => voice && samples.set(voice, Math.floor(cues[index]! * rate)))
  return { frames, sound: { rate, samples } }
}
