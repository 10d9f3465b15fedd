import type { TrialWord } from '@/api/experience'

/* Props and events of both steps of the study page, `LearnCard` and `MeaningQuiz`. */

export interface StepProps {
  wordTestVOList: TrialWord[]
  /** The first `startIndex` words are already finished. */
  startIndex: number
  /** Whether this is the last group of the unit. */
  isLast: boolean
}

export interface StepEvents {
  scored: [result: { wordId: number; isTrue: 0 | 1 }]
  /** Emitted when all words of the group are finished, also if they already were at the beginning. */
  submit: []
}
