/*
 * Scores a recording without recognising its words: by whether there is a voice, and whether it speaks for about as long as the
 * text needs.
 */

const FRAME_SECONDS = 0.02
const MIN_VOICE_LOUDNESS = 0.01
const MIN_VOICE_SECONDS = 0.08

/** Returns the loudness of each frame. */
function loudness(samples: Float32Array, sampleRate: number) {
  const size = Math.round(sampleRate * FRAME_SECONDS)
  return Array.from({ length: Math.floor(samples.length / size) }, (_, frame) => {
    let energy = 0
    for (let index = frame * size; index < (frame + 1) * size; index++) energy += samples[index]! ** 2
    return Math.sqrt(energy / size)
  })
}

/** Returns for how long somebody speaks, without the pauses. */
export function voicedSeconds(samples: Float32Array, sampleRate: number) {
  const levels = loudness(samples, sampleRate)
  const threshold = Math.max(MIN_VOICE_LOUDNESS, Math.max(0, ...levels) * 0.06)
  return levels.filter((level) => level > threshold).length * FRAME_SECONDS
}

const secondsNeededFor = (text: string) => 0.1 + 0.07 * text.replace(/[^\p{L}\p{N}]/gu, '').length

/** Returns a score from 0 to 100: 100 for 1 to 1.5 times the needed seconds, 90 for half or three times as many. */
export function judgeReading(samples: Float32Array, sampleRate: number, text: string) {
  const voice = voicedSeconds(samples, sampleRate)
  if (voice < MIN_VOICE_SECONDS) return 0
  const pace = voice / secondsNeededFor(text)
  // How many times too fast or too slow the reading is. Children read slowly: up to 1.5 times the needed seconds are right.
  const deviation = pace < 1 ? 1 / pace : Math.max(1, pace / 1.5)
  return Math.round(deviation <= 2 ? 100 - 10 * (deviation - 1) : Math.max(10, 90 - 35 * (deviation - 2)))
}
