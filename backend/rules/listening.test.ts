/*
 * Feeds synthetic recordings to the scorer and checks the range of each score. A sine wave serves
 * as the voice, because the scorer looks only at loudness and duration.
 */
import { expect, test } from 'vitest'
import { judgeReading } from './listening'

const RATE = 16000

/** Returns a recording: half a second of quiet noise, a voice for `seconds`, and quiet noise again. */
function reading(seconds: number, volume = 0.3) {
  const samples = new Float32Array(RATE * (seconds + 1))
  for (let index = 0; index < samples.length; index++) {
    const speaks = index > RATE / 2 && index < RATE * (0.5 + seconds)
    samples[index] = speaks ? volume * Math.sin(index / 12) : 0.002 * Math.sin(index / 3)
  }
  return samples
}

// The scorer expects 0.1 seconds plus 0.07 per letter. That makes 0.45 for "apple", so one second
// is 2.2 times as long and still scores 95.
test.each([
  ['silence', 'apple', 0, 0, 0],
  ['a whisper that is too quiet', 'apple', 0.5, 0, 0],
  ['one word', 'apple', 0.5, 90, 100],
  ['a slow child', 'apple', 1, 90, 100],
  ['a sentence', 'I have two red apples in my bag.', 2, 90, 100],
  ['a cough instead of a sentence', 'I have two red apples in my bag.', 0.3, 10, 59],
  ['a long speech instead of a word', 'apple', 5, 10, 59],
])('%s', (name, text, seconds, min, max) => {
  const score = judgeReading(reading(seconds, name.includes('whisper') ? 0.005 : 0.3), RATE, text)
  expect(score).toBeGreaterThanOrEqual(min)
  expect(score).toBeLessThanOrEqual(max)
})
