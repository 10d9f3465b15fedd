import { expect, test } from 'vitest'
import { IDLE, nextStep, type PlayEvent, type PlayStep } from './playOrder'
import { toValidSettings } from './stored'

const waiting = (delay: number): PlayStep => ({ name: 'waiting', delay })
const playing = (left: number): PlayStep => ({ name: 'playing', accent: 'uk', left })
const play: PlayEvent = { type: 'play', accent: 'uk' }
const playMissing: PlayEvent = { type: 'play', accent: undefined }
const [ended, failed, scored, interrupted] = (['ended', 'failed', 'scored', 'interrupted'] as const).map((type) => ({ type }))

const manual = {}
const auto = { switchMode: 'auto' }
const reading = { voiceEvalEnabled: true }
const open = { settingsOpen: true }

test.for<[PlayStep, PlayEvent | undefined, object, PlayStep]>([
  // The word is played as often as set, in all modes.
  [IDLE, play, manual, playing(2)],
  [waiting(1000), play, { ...auto, playTimes: 3 }, playing(3)],
  [playing(1), play, { playTimes: 3 }, playing(3)],
  [playing(2), ended, auto, playing(1)],
  // After the last play, the next card follows only in the mode 'auto' without scoring.
  [playing(1), ended, manual, IDLE],
  [playing(1), ended, reading, IDLE],
  [playing(1), ended, auto, waiting(1000)],
  [playing(1), ended, { ...auto, ...reading }, IDLE],
  [playing(3), failed, auto, waiting(1000)],
  [playing(3), failed, manual, IDLE],
  [IDLE, playMissing, auto, waiting(1000)],
  [IDLE, playMissing, { ...auto, ...reading }, IDLE],
  // With scoring, the next card follows after the score. Another score starts the delay again.
  [IDLE, scored, reading, IDLE],
  [IDLE, scored, { ...auto, ...reading }, waiting(3000)],
  [waiting(3000), scored, { ...auto, ...reading }, waiting(3000)],
  // While the settings are open, the next card doesn't follow.
  [playing(1), ended, { ...auto, ...open }, IDLE],
  [IDLE, playMissing, { ...auto, ...open }, IDLE],
  [IDLE, scored, { ...auto, ...reading, ...open }, IDLE],
  // An interruption cancels the next card, but the word plays on.
  [waiting(1000), interrupted, auto, IDLE],
  [playing(2), interrupted, auto, playing(2)],
])('%j, %j with %j: %j', ([step, event, settings, expected]) => {
  const allSettings = { settingsOpen: false, ...toValidSettings(settings), ...(settings as { settingsOpen?: boolean }) }
  expect(nextStep(step, event!, allSettings)).toEqual(expected)
})
