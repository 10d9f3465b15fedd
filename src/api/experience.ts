import { httpGet } from '@/http/http'
import { errand, progressRequest } from './errand'
import type { DictationUnit } from './dictation'
import type { Id, Paged, PageQuery } from './records'
import type { WordPronunciation } from './wordGroupRecord'

/** A word of the trial lesson. */
export interface TrialWord extends Pick<
  WordPronunciation,
  'wordId' | 'phoneticBritish' | 'phoneticAmerican' | 'wordAudioVoList' | 'wordPictureVoList' | 'wordParaphraseVoList' | 'paraphraseVoList'
> {
  wordName: string
  vowelIndex?: string
  /** 1 if the word is finished. */
  isFinish: number
}

export interface TrialWordGroup {
  wordTestVOList?: TrialWord[]
}

/** A unit's words, and where the child left off. */
export interface TrialUnitWords {
  /** Seconds so far. */
  useTime?: number | null
  /** 1 the learn card, 2 the meaning quiz. */
  studyType: number
  /** Numbers of the group and of the word in that group, from 1. */
  gindex: number
  rindex: number
  wordGroupVOS?: TrialWordGroup[]
}

/** The progress on one word when the child leaves the lesson. */
export interface ExperienceWordStudyDTO extends Pick<TrialUnitWords, 'studyType' | 'gindex'> {
  unitId: Id
  wordId: number
  isFinish: 0 | 1
  useTime: number
}

export interface TrialStudySubmit {
  unitId: Id
  useTime: number
}

export interface TrialOption {
  optionKey: string
  optionContent: string
  isCorrect: number
}

export interface TrialQuestion {
  questionId: number
  wordName: string
  options: TrialOption[]
  wordAudioVOList?: WordPronunciation['wordAudioVoList']
}

export interface TrialTestPaper {
  paperId: number
  questions: TrialQuestion[]
}

export interface TrialAnswerRecord {
  questionId: number
  /** The key of the chosen option. Empty if none was chosen. */
  userAnswer: string
  isCorrect: number
  /** Seconds. */
  timeUsed: number
}

export interface TrialPaperSubmit {
  paperId: Id
  useTime: number
  answers: TrialAnswerRecord[]
}

export interface TrialReportQuestion {
  id: number
  wordId: number
  wordName: string
  options: Omit<TrialOption, 'isCorrect'>[]
  userAnswer: string
  isCorrect?: number | null
}

export interface TrialTestReport {
  score: number | null
  /** 0 to 5. */
  star: number
  bookName: string
  unitName: string
  unitId: number
  correctCount: number
  wrongCount: number
  /** Per cent. */
  correctRate: number
  /** Seconds. */
  useTime: number
  userName: string
  imagePath: string
  questions: TrialReportQuestion[]
}

export interface TrialTestRecord {
  paperId: number
  unitName: string
  submitTime: string
  score: number
}

export const findUnitWordBook = (data: { bookId: Id } & PageQuery) => httpGet<Paged<DictationUnit>>('/experience/findUnitWordBook', data)

export const selectWordByUnitId = (unitId: Id) => httpGet<TrialUnitWords>('/experience/selectWordByUnitId', { unitId })

/** Saves where the child left off, with one entry for each word of the group. */
export const wordStudyOut = progressRequest<ExperienceWordStudyDTO[]>('/experience/wordStudyOut')

export const wordStudySubmit = errand<TrialStudySubmit>('/experience/wordStudySubmit', { kind: 'work' })

/** Creates a new test paper. */
export const wordTestPaper = (data: { unitId: Id }) => httpGet<TrialTestPaper | null>('/experience/wordTestPaper/start', data)

export const submit = errand<TrialPaperSubmit>('/experience/wordTestPaper/submit', { kind: 'work' })

export const report = (data: { paperId: Id }) => httpGet<TrialTestReport>('/experience/wordTestPaper/report', data)

/** Returns the latest test papers, newest first. */
export const testList = () => httpGet<TrialTestRecord[] | null>('/experience/wordTestPaper/testList')
