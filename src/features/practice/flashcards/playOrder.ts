import type { Accent } from './records'
import type { FlashcardSettings } from './stored'

/* What a card does by itself: it says its word a few times and, if so set, makes way for the next one. */

/** After the last play of a word, or when it has none. */
const PLAY_AUTO_NEXT_DELAY_MS = 1000
/** After a score: time to see it. */
const AUTO_NEXT_DELAY_MS = 3000

export type PlayStep =
  | { name: 'resting' }
  /** `left` counts the plays that are due, the present one included. */
  | { name: 'sounding'; accent: Accent; left: number }
  /** The next word follows after `delay` milliseconds. */
  | { name: 'moving'; delay: number }

export type PlayEvent =
  /** The word is to be heard; without an accent it has no recording. */
  | { type: 'asked'; accent: Accent | undefined }
  | { type: 'played' }
  | { type: 'failed' }
  | { type: 'scored' }
  /** The child does something else: no word comes by itself now. */
  | { type: 'interrupted' }

export const RESTING: PlayStep = { name: 'resting' }

type Circumstances = FlashcardSettings & { settingsOpen: boolean }

export function nextStep(step: PlayStep, event: PlayEvent, now: Circumstances): PlayStep {
  const movesOn = now.switchMode === 'auto' && !now.settingsOpen
  const afterPlays = (): PlayStep => (movesOn && !now.voiceEvalEnabled ? { name: 'moving', delay: PLAY_AUTO_NEXT_DELAY_MS } : RESTING)
  switch (event.type) {
    case 'asked':
      return event.accent ? { name: 'sounding', accent: event.accent, left: now.playTimes } : afterPlays()
    case 'played':
      return step.name === 'sounding' && step.left > 1 ? { ...step, left: step.left - 1 } : afterPlays()
    case 'failed':
      return afterPlays()
    case 'scored':
      return movesOn && now.voiceEvalEnabled ? { name: 'moving', delay: AUTO_NEXT_DELAY_MS } : step
    case 'interrupted':
      return step.name === 'moving' ? RESTING : step
  }
}
