import { expect, test } from 'vitest'
import { nextStep, RESTING, type PlayEvent, type PlayStep } from './playOrder'
import { validSettings } from './stored'

const moving = (delay: number): PlayStep => ({ name: 'moving', delay })
const sounding = (left: number): PlayStep => ({ name: 'sounding', accent: 'uk', left })
const asked: PlayEvent = { type: 'asked', accent: 'uk' }
const silent: PlayEvent = { type: 'asked', accent: undefined }
const [played, failed, scored, interrupted] = (['played', 'failed', 'scored', 'interrupted'] as const).map((type) => ({ type }))

const manual = {}
const auto = { switchMode: 'auto' }
const reading = { voiceEvalEnabled: true }
const open = { settingsOpen: true }

test.for<[PlayStep, PlayEvent | undefined, object, PlayStep]>([
  // A word sounds as often as it is set, whatever follows.
  [RESTING, asked, manual, sounding(2)],
  [moving(1000), asked, { ...auto, playTimes: 3 }, sounding(3)],
  [sounding(1), asked, { playTimes: 3 }, sounding(3)],
  [sounding(2), played, auto, sounding(1)],
  // Only without scoring does the end of the plays turn the card.
  [sounding(1), played, manual, RESTING],
  [sounding(1), played, reading, RESTING],
  [sounding(1), played, auto, moving(1000)],
  [sounding(1), played, { ...auto, ...reading }, RESTING],
  [sounding(3), failed, auto, moving(1000)],
  [sounding(3), failed, manual, RESTING],
  [RESTING, silent, auto, moving(1000)],
  [RESTING, silent, { ...auto, ...reading }, RESTING],
  // With scoring the score does; a later one begins the pause anew.
  [RESTING, scored, reading, RESTING],
  [RESTING, scored, { ...auto, ...reading }, moving(3000)],
  [moving(3000), scored, { ...auto, ...reading }, moving(3000)],
  // Nothing moves behind the open settings.
  [sounding(1), played, { ...auto, ...open }, RESTING],
  [RESTING, silent, { ...auto, ...open }, RESTING],
  [RESTING, scored, { ...auto, ...reading, ...open }, RESTING],
  // An interruption takes back the move, not the sound.
  [moving(1000), interrupted, auto, RESTING],
  [sounding(2), interrupted, auto, sounding(2)],
])('%j, %j with %j: %j', ([step, event, settings, expected]) => {
  const circumstances = { settingsOpen: false, ...validSettings(settings), ...(settings as { settingsOpen?: boolean }) }
  expect(nextStep(step, event!, circumstances)).toEqual(expected)
})
