import type { Accent } from './records'
import type { FlashcardSettings } from './stored'

/* The automatic steps on a flashcard: its word is played one to three times. In the mode 'auto', the next card follows. */

/** Delay of the next card after the word was played, or if it has no recording. */
const PLAY_AUTO_NEXT_DELAY_MS = 1000
/** Delay of the next card after a score, so that the child can read it. */
const AUTO_NEXT_DELAY_MS = 3000

export type PlayStep =
  | { name: 'idle' }
  /** `left` counts the plays that are still due, including the current one. */
  | { name: 'playing'; accent: Accent; left: number }
  /** The next card follows after `delay` milliseconds. */
  | { name: 'waiting'; delay: number }

export type PlayEvent =
  /** The word is to be played. `accent` is undefined if it has no recording. */
  | { type: 'play'; accent: Accent | undefined }
  | { type: 'ended' }
  | { type: 'failed' }
  | { type: 'scored' }
  /** The child does something else: the next card must not follow automatically. */
  | { type: 'interrupted' }

export const IDLE: PlayStep = { name: 'idle' }

export type PlaySettings = FlashcardSettings & { settingsOpen: boolean }

/** Returns the step that follows when `event` happens during `step`. */
export function nextStep(step: PlayStep, event: PlayEvent, settings: PlaySettings): PlayStep {
  const isAutomatic = settings.switchMode === 'auto' && !settings.settingsOpen
  const afterPlaying = (): PlayStep =>
    isAutomatic && !settings.voiceEvalEnabled ? { name: 'waiting', delay: PLAY_AUTO_NEXT_DELAY_MS } : IDLE
  switch (event.type) {
    case 'play':
      return event.accent ? { name: 'playing', accent: event.accent, left: settings.playTimes } : afterPlaying()
    case 'ended':
      return step.name === 'playing' && step.left > 1 ? { ...step, left: step.left - 1 } : afterPlaying()
    case 'failed':
      return afterPlaying()
    case 'scored':
      return isAutomatic && settings.voiceEvalEnabled ? { name: 'waiting', delay: AUTO_NEXT_DELAY_MS } : step
    case 'interrupted':
      return step.name === 'waiting' ? IDLE : step
  }
}
