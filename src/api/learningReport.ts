import { httpGet, httpPost } from '@/http/http'
import type { PaperReport } from './papers'
import type { Id, PageQuery } from './records'

/* The reports of tutoring: a student's figures in one book, for a month or a lesson, and the report of one paper. */

/** Such as "87.5%". */
export type PercentText = string
/** How well the student knows a knowledge point, from 0 to 5. Null before it was assessed. */
export type Level = number | null

/** The first and last day of a month, or the day of one lesson, as "YYYY-MM-DD". */
type ReportPeriod = { weekTime: string; endTime: string } | { createTime: string }
/** For one lesson, `classId` is its class. For a month, it is the `id` of the chosen `ClassBook`, not its `classId`. */
export type BookQuery = { classId: Id | null; bookId: number } & ReportPeriod
export type ReportQuery = { studentId: number } & BookQuery

/** A book that the student works through in a class. Two classes may share a book. */
export interface ClassBook {
  id: number
  classId: number
  bookId: number
  subjectName: string
  editionName: string
  gradeName: string
  /** 0: a school subject; anything else: English. */
  clientType: number
  /** 1 for an arts subject. These have three levels instead of six. */
  category: number
}

/* A school subject. */

/** Numbers of assigned study plans: finished, all, and still open. */
export interface PlanCounts {
  finishNum: number
  totalNum: number
  noNum: number
}

export interface StudyDays {
  /** Number of learnt knowledge points. */
  knowledgeCount: number
  /** One entry for each day on which the student has studied. */
  studentLearningDuration?: { dateTime: string }[]
}

/** By day, "2025-03-04", or by hour, "2025-03-04 09". */
export type ByTime<Counts> = Record<string, Counts | null>

/** Figures on the student's wrong questions. Such a question is cleared when the student repeats it and answers right. */
export interface WrongQuestionSummary {
  maps?: ByTime<{ clearNum?: number; questionNum?: number }>
  /** Numbers of wrong and of cleared questions of all time. */
  hisWrongQuestionNum?: number
  hisCleanNum?: number
  /** The student's accuracy on repeated wrong questions of all time, from 0 to 1. */
  errAccuracy?: number
  /** The accuracy of all students on repeated wrong questions of all time. */
  errAccuracyState?: PercentText
  /** The student's accuracy on repeated wrong questions in the period, from 0 to 1. */
  accuracy?: number
  /** The accuracy of all students on repeated wrong questions in the period. */
  errTodayState?: PercentText
  /** Numbers of wrong and of cleared questions in the period's month. */
  monthWrongNum?: number
  monthClearNum?: number
  /** Numbers of wrong and of cleared questions in the month before. */
  preMonthWrongNum?: number
  preMonthClearNum?: number
}

export interface ChapterTime {
  unitName: string
  studyTime: number
}

export interface KnowledgeStatus {
  /** Number of knowledge points in the book. */
  totalNum?: number
  /** `point` is the mastery in percent. */
  bookKnowledgeStatusList: { knowledgeName: string; point: number; correctNum?: number; mistakeNum?: number }[]
}

export interface KnowledgeModule {
  knowledgeName: string
  lv: Level
  sumNumber?: number
  correctNumber?: number
  accuracy?: PercentText
}

/** Numbers of questions that were done, and answered right. */
export interface SourceCounts {
  totalC?: number
  rightC?: number
  accuracy?: PercentText
}

export interface PractisedPoint {
  knowledgeId: number
  knowledgeName: string
  chapterId: number
  unitId: number
  lv: Level
  /** Answers after the knowledge point was studied. */
  correctNum: number
  mistakeNum: number
  /** Answers before the knowledge point was studied. */
  beCorrectNum: number
  beMistakeNum: number
  /** Seconds spent on the point. Used only if `knowListVos` doesn't contain the point. */
  allTimes?: number | string
}

export interface LearnSituationReport {
  knowledgeQuestionVO: { studyKnowledgeVOList: KnowledgeModule[] }
  /** The period's questions, the right answers among them, and the accuracy of the student and of all students. */
  studyQuestionNumber?: number
  correctQuestionNumber?: number
  todayAccuracy?: PercentText
  todayState?: PercentText
  /** The same four figures for all time. */
  number?: number
  correctNum?: number
  accuracy?: PercentText | null
  accuracyState?: PercentText
  /** By source: 0 the quiz before a lesson, 1 homework, 2 wrong questions, and for arts books also 5, level challenges. */
  questionNumberBySource: Record<number, SourceCounts>
  /** Self-improvement (`num`, `correct`) and the clearing of wrong questions (the others). */
  questionNumberMap: { num?: number; correct?: number; mistake?: number; mistakeClean?: number; accuracy?: PercentText }
  /** The date of the first study. */
  report?: string
  /** Number of study sessions, and their total time in seconds. */
  studyNumber?: number
  studyTime?: number
  /** Number of knowledge points at each level, 0 to 5. */
  gradeMap?: Record<number, number>
  /** Mastery of the course, 0 to 100. */
  average?: number
  /** Homework: `a2` is finished, `a1` and `a3` are not. */
  homeWorkNumberMap: { a1: number; a2: number; a3: number }
  /** Numbers of mastered knowledge points and of the others. */
  knowList: { grasp?: number; notNum?: number }
  /** The knowledge points practised in the period, in the order of the screen. */
  studentKnowledgeDaysVOList: PractisedPoint[]
  /** Seconds spent on each point. */
  knowListVos?: { knowledgeName: string; allTimes: number | string }[]
  /** The number of practised questions is the sum of the three. `a2` is the number of right answers. */
  maps?: ByTime<{ a1?: number; a2?: number; a4?: number }>
  /** Number of questions from each source. The keys "a1" to "a15" stand for the sources, such as homework. */
  source?: Record<string, number>
  /** Number of wrong questions from each source that aren't cleared yet. */
  mistakesMap?: Record<string, number>
}

/* English. */

/** Figures on the words or the sentences of a book. */
export interface EnglishBookStats {
  bookId: number
  /** The report shows only books with status 0. */
  status: number
  editionName: string
  gradeName: string
  /** `source`, 0 to 3, is a way of study, such as dictation. `totalNumber` is the number of words or sentences in the whole book. */
  wordBookVoList?: { source: number; totalNumber: number; studyNumber: number }[]
}

export interface BookReviews {
  bookId: number
  unitStudentDetailsVoList: { reviewNum: number }[]
}

/** Numbers of new, familiar and reviewed words in one way of study, such as dictation. `category`, 0 to 3, is that way. */
export interface WordCounts {
  category?: number | null
  strangeNum: number
  familiarizeNum: number
  reStudyNum: number
}

/** a1 words, a2 phonics, a3 quick phonics, a4 the word library. */
export type WordModule = 'a1' | 'a2' | 'a3' | 'a4'

export interface StudyProcess {
  /** Counts for the period. */
  todaySource?: Partial<Record<WordModule, (WordCounts | null)[]>>
  /** Counts for all time. */
  totalSource?: Partial<Record<WordModule, (WordCounts | null)[]>>
}

/* The requests. Each answers `{ code: 200, data }`; a failure rejects. */

const SCHEDULE = '/parent/schedule'

const wrapReportData = <Data>(data: Data) => ({ code: 200, data })

const post = <Data>(name: string, body: object) => httpPost<Data>(`${SCHEDULE}/${name}`, body).then(wrapReportData)
const get = <Data>(name: string, query?: Parameters<typeof httpGet>[1]) => httpGet<Data>(`${SCHEDULE}/${name}`, query).then(wrapReportData)

export type ClassBooks = ClassBook[] | { list?: ClassBook[]; records?: ClassBook[] }
export const findListStu = (data: PageQuery & { studentId: number }) => post<ClassBooks | null>('findListStu', data)

export const getAllAiPlanByBookIds = (data: ReportQuery) => post<PlanCounts>('getAllAiPlanByBookIds', data)
export const getStudyDaysAndKnowledge = (data: ReportQuery) => post<StudyDays>('getStudyDaysAndKnowledge', data)
export const getWrongQuestionCenter = (data: ReportQuery) => post<WrongQuestionSummary>('getWrongQuestionCenter', data)
export const getChapterStudyTime = (data: ReportQuery) => get<ChapterTime[]>('getChapterStudyTime', data)
export const getSingleSubjectKnowledgeStatus = (data: ReportQuery) => post<KnowledgeStatus>('getSingleSubjectKnowledgeStatus', data)
export const getLearnSituation = (data: ReportQuery) => post<LearnSituationReport>('findStudyCentre', data)

/** Returns the word statistics of all the student's books. */
export const getClassData = (studentId: number) => post<EnglishBookStats[]>('countWordNum', { studentId })
/** Returns the sentence statistics of all the student's books. */
export const countWordNumForSentence = (studentId: number) => get<EnglishBookStats[]>('countWordNumForSentence', { studentId })

/** Returns the reviews of words and sentences. `list` contains the ids of the books. */
export const getUnitStatusList = (data: { list: number[]; studentId: number }) => post<BookReviews[]>('findBookDetails', data)
export const findBookDetailsForSentence = (studentId: number, data: number[] | { list: number[] }) =>
  post<BookReviews[]>('findBookDetailsForSentence', { ...(Array.isArray(data) ? { list: data } : data), studentId })

export const findStudyProcess = (studentId: number, data: BookQuery) => post<StudyProcess>('findStudyProcess', { studentId, ...data })

export const newHomeworkStudent = (id: Id) => get<PaperReport>(`newHomeworkStudent/${encodeURIComponent(id)}`)
