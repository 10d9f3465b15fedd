import { httpGet } from '@/http/http'
import { errand } from './errand'
import type { Id } from './records'

export interface VocabTestChoice {
  paraphrase: string
  /** 1 for the right meaning. */
  flag: number
}

export interface VocabTestWord {
  name: string
  /** Missing when the word has no recording. */
  wordAudioVo?: { url: string } | null
  paraphraseVOS: VocabTestChoice[]
}

/** The next word, or the end of the test: `finished` with `resultLevel` and no word. */
export interface VocabTestTurn {
  sessionId: string
  /** Sent back as `wordId`. */
  id?: number
  correctCount: number
  errorCount: number
  currentWord?: VocabTestWord
  finished: boolean
  /** A grade or word list: "五年级上", "必修3", "英语六级词汇（上）"; empty below the lowest. */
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
