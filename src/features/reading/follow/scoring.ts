import { EVAL_AUDIO_FORMAT, type EvalApp, type EvalResult } from '@/shared/speech/evaluation'

/** A word of the sentence. */
export interface ScoredWord {
  /** The word with its punctuation marks: "Tom!" */
  lab: string
  /** 0 if the speech service has not heard the word. */
  score: number
}

/** The result of reading a sentence aloud. */
export interface SentenceResult {
  score: number
  starCount: number
  dimensionData: { overall: number; integrity: number; accuracy: number; fluency: number }
  pronunciation: ScoredWord[]
}

/** From this score on, the sound for a right answer plays. */
export const RIGHT_SOUND_SCORE = 60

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

export const calculateStarCount = (score = 0) => 1 + [21, 41, 61, 81].filter((minScore) => score >= minScore).length

export const unscoredWords = (text?: string | null): ScoredWord[] => (text ? text.split(' ').map((lab) => ({ lab, score: 0 })) : [])

const normalise = (lab: string) => lab.replace(/[!?.，。！？]+$/, '').toLowerCase()

/**
 * Returns the words with the scores in `details`, the speech service's list of the words that it has heard. If a word occurs several times
 * in the sentence, all its scores go to the first one. A word that is not in the list keeps its score.
 */
export function updatePronunciationScores(words: ScoredWord[], details: EvalResult['details']) {
  const scored = words.map((word) => ({ ...word }))
  for (const { lab, score } of details ?? []) {
    const word = scored.find((candidate) => normalise(candidate.lab) === (lab ?? '').toLowerCase())
    if (word) word.score = score || 0
  }
  return scored
}

/** Converts the speech service's result. `words` are the words of the sentence, with their scores from the previous reading. */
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
