import { EVAL_AUDIO_FORMAT, type EvalApp, type EvalResult } from '@/shared/speech/evaluation'

/** A word as the sentence writes it; a score of 0 means that it was not heard. */
export interface ScoredWord {
  lab: string
  score: number
}

/** What a reading leaves on its sentence. */
export interface SentenceResult {
  score: number
  starCount: number
  dimensionData: { overall: number; integrity: number; accuracy: number; fluency: number }
  pronunciation: ScoredWord[]
}

/** From this score on a reading sounds right. */
export const PASS = 60

export const sentenceStartMessage = (app: EvalApp | undefined, refText: string) => ({
  app,
  audio: EVAL_AUDIO_FORMAT,
  request: {
    coreType: 'en.sent.pron',
    refText,
    rank: 100,
    voiced: 1,
    attachAudioUrl: 1,
    result: { details: { ext_cur_wrd: 0, gop_adjust: 0.1 } },
  },
})

export const calculateStarCount = (score = 0) => 1 + [21, 41, 61, 81].filter((least) => score >= least).length

export const unscoredWords = (text?: string | null): ScoredWord[] => (text ? text.split(' ').map((lab) => ({ lab, score: 0 })) : [])

const bare = (lab: string) => lab.replace(/[!?.，。！？]+$/, '').toLowerCase()

/** Each detail scores the first word of its name; the other words keep what they had. */
export function updatePronunciationScores(words: ScoredWord[], details: EvalResult['details']) {
  const scored = words.map((word) => ({ ...word }))
  for (const { lab, score } of details ?? []) {
    const word = scored.find((candidate) => bare(candidate.lab) === (lab ?? '').toLowerCase())
    if (word) word.score = score || 0
  }
  return scored
}

/** `words` are the sentence's as the last reading left them. */
export function resultOf({ overall = 0, integrity, accuracy, fluency, details }: EvalResult, words: ScoredWord[]): SentenceResult {
  return {
    score: overall,
    starCount: calculateStarCount(overall),
    dimensionData: { overall, integrity: integrity || 0, accuracy: accuracy || 0, fluency: fluency?.overall || 0 },
    pronunciation: updatePronunciationScores(words, details),
  }
}

export function verdictOf(score: number) {
  if (!score) return 'missed'
  return score > 30 ? 'right' : 'wrong'
}
