import type { TrialWord } from '@/api/experience'

/* What the study page and its two steps, the learn card and the meaning quiz, agree on. */

export interface StepProps {
  wordTestVOList: TrialWord[]
  /** So many words at the head of the list are done already. */
  startIndex: number
  /** The unit ends with this group. */
  isLast: boolean
}

export interface StepEvents {
  scored: [result: { wordId: number; isTrue: 0 | 1 }]
  /** The group is done; at once, when no word of it was left. */
  submit: []
}
