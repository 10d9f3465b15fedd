/*
 * How well a text was read, judged by the sound alone: whether there is a voice, and whether it
 * speaks for about as long as the text needs.
 */

const FRAME_SECONDS = 0.02
/** Quieter than this is no voice. */
const SILENCE = 0.01
const LEAST_VOICE = 0.08

/** Loudness of each 20 ms. */
function loudness(samples: Float32Array, sampleRate: number) {
  const size = Math.round(sampleRate * FRAME_SECONDS)
  return Array.from({ length: Math.floor(samples.length / size) }, (_, frame) => {
    let energy = 0
    for (let index = frame * size; index < (frame + 1) * size; index++) energy += samples[index]! ** 2
    return Math.sqrt(energy / size)
  })
}

/** Seconds in which somebody speaks, pauses left out. */
export function voicedSeconds(samples: Float32Array, sampleRate: number) {
  const levels = loudness(samples, sampleRate)
  const floor = Math.max(SILENCE, Math.max(0, ...levels) * 0.06)
  return levels.filter((level) => level > floor).length * FRAME_SECONDS
}

/** Seconds that a child needs for `text`. */
const neededFor = (text: string) => 0.1 + 0.07 * text.replace(/[^\p{L}\p{N}]/gu, '').length

/** 0 to 100; the same recording always gets the same score. */
export function judgeReading(samples: Float32Array, sampleRate: number, text: string) {
  const voice = voicedSeconds(samples, sampleRate)
  if (voice < LEAST_VOICE) return 0
  const pace = voice / neededFor(text)
  // Children take their time: half as long again is still the right pace, and twice off is still good.
  const distance = pace < 1 ? 1 / pace : Math.max(1, pace / 1.5)
  return Math.round(distance <= 2 ? 100 - 10 * (distance - 1) : Math.max(10, 90 - 35 * (distance - 2)))
}
