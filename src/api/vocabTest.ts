import { httpGet } from '@/http/http'
import { errand } from './errand'
import type { Id } from './records'

export interface VocabTestChoice {
  paraphrase: string
  /** 1 for the right meaning, 0 for the others. */
  flag: number
}

export interface VocabTestWord {
  name: string
  /** Missing if the word has no recording. */
  wordAudioVo?: { url: string } | null
  paraphraseVOS: VocabTestChoice[]
}

/** The next word, or the end of the test: `finished` with `resultLevel` and no word. */
export interface VocabTestTurn {
  sessionId: string
  /** The next request must contain this as `wordId`. */
  id?: number
  correctCount: number
  errorCount: number
  currentWord?: VocabTestWord
  finished: boolean
  /** A grade or word list, such as "五年级上", "必修3" or "英语六级词汇（上）". Empty if the result is below the lowest. */
  resultLevel?: string
  wordTestErrorVOList?: { name: string; paraphrase: string; userAnswer: string }[]
}

export interface VocabAnswerSubmit {
  sessionId: string
  isCorrect: number
  wordId: Id
  userAnswer: string
}

export const vocabTeststart = () => httpGet<VocabTestTurn>('/vocabTest/start')
export const vocabTestsubmit = errand<VocabAnswerSubmit, VocabTestTurn>('/vocabTest/submit', { kind: 'work' })
