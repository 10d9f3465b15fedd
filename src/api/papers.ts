import { httpGet, httpPost } from '@/http/http'
import { errand } from './errand'
import type { Id, PageQuery } from './records'

/* The training papers that a lesson gives a child. */

export interface TrainingPaperEntry {
  /** Id of the paper. English papers are loaded by it. */
  id: number
  /** Id of the paper's assignment to the child. The answer sheet and the report are loaded by it. */
  homeworkStudentId?: number
  title: string
  teacherName?: string
  /** Start of the lesson, as "18:30" or "18:30:00". */
  scheduleStartTime?: string
  scheduleEndTime?: string
  /** The number 1 means finished, any other value not. */
  isFinish?: number
  isEnglish?: boolean | number
}

/** An option of a multiple-choice question, a blank with its right answer, or the only entry of a true-or-false question. */
export interface AnswerOption {
  answerId?: number
  /** Text or HTML. */
  answer?: string
  /** 1 for a right option or a true statement. */
  isTrue?: number
}

export interface StudentAnswerItem {
  /** Id of the chosen option. */
  answerId?: number
  /** The text in a blank. For a true-or-false question 1 if the child has answered "true", else 0. */
  answer?: string | number
  /** The server's verdict: 1 right, 0 wrong. */
  isTrue?: number | string
}

export interface PaperQuestion {
  questionId: number
  /** Layout of a mathematics question: 1 and 2 choice, 3 true or false, 4 and 7 fill-in, 5 and 8 composite. The default is the group's. */
  typeId?: number | string
  /** Layout of an English question: 1 and 2 choice, 4 true or false, 3 and 5 fill-in. A question with sub-questions is a composite. */
  answerType?: number | string
  /** HTML. Mathematics questions may contain TeX formulas. */
  title?: string
  knowledgeName?: string
  /** The analysis, HTML. */
  parse?: string
  /** The options of a choice question. If the paper contains the child's answers, also the right answers to any question. */
  answer?: AnswerOption[]
  /** The right answers if the paper doesn't contain the child's answers. */
  answers?: AnswerOption[]
  studentAnswer?: StudentAnswerItem[]
  sonQuestionList?: PaperQuestion[]
  /** Whether the question is in the child's wrong-question book. */
  isError?: boolean | number
}

export interface PaperQuestionGroup {
  typeId: number
  list: PaperQuestion[]
}

export interface TrainingPaper {
  title?: string
  bookId?: number
  /** The questions with the child's answers. */
  questionList?: PaperQuestionGroup[]
  /** The questions without the child's answers. */
  questionTypes?: PaperQuestionGroup[]
}

export interface AllPapersQuery extends PageQuery {
  studentId: number
  /** 0 or 1. */
  isEnglish: number
}

export interface WrongQuestionRequest {
  studentId: number
  bookId: number
  /** 4 means a training paper. */
  source: 4
  /** 1 ordinary, 2 important, 3 very important. */
  importantLevel: number
  /** "1" concepts confused, "2" wrong approach, "3" miscalculated, "4" misread. */
  wrongReason: string
  questionId: number
  typeId: number
  sonQuestionIds: number[]
}

/* The report of one answer sheet; `newHomeworkStudent` fetches it. Rates are percent, 0 to 100. */

/** A knowledge point in the study plan, with the minutes for each step. */
export interface PlanModule {
  knowledgeName: string
  /** Minutes for the four steps: in most subjects basics, worked examples, exercises and independent practice. */
  jc: number
  lt: number
  st: number
  cor: number
  /** 0 if the child practises with their wrong questions in the last step. */
  type: number
  /** The knowledge point's level from 0 to 5, or null before it was assessed. */
  lv?: number | null
}

export interface KnowledgePointReport extends PlanModule {
  /** The questions of this paper on the knowledge point. Only their number is used. */
  questionReportDTOList: unknown[]
  /** Percentage of right answers on this paper, and on all questions the child has answered. */
  correctRate: number
  rateNum?: number | null
  /** Mastery of the knowledge point before and after this paper, in percent. */
  beforePoint?: number
  afterPoint?: number
  /** 1 to 5. */
  difficultLevelRate: number | string
  /** Suggested minutes. */
  studyTime?: number
}

/** How many of its book's knowledge points a paper covers. */
export interface BookCoverage {
  bookName: string
  /** Knowledge points of the whole book. */
  num: number
  /** Knowledge points tested for the first time, and those learnt before. */
  newHomeworkKnowledge: number
  oldHomeworkKnowledge: number
  /** Knowledge points that are mastered, not mastered, and to be strengthened. */
  trueKnowledge: number
  falseKnowledge: number
  strongerKnowledge: number
}

/** Percentages of right answers in the country, the province and the city, and those of the child. */
export interface AccuracyComparison {
  ztRatePercent?: number | null
  provinceRatePercent?: number | null
  cityRatePercent?: number | null
  selfRatePercent?: number | null
}

export interface PaperReport {
  /** Seconds. */
  useTime: number
  correctNumRate: number
  /** 1 to 5. */
  difficultLevel: number | string
  subjectName: string
  questionCount: number
  knowledgeCount: number
  isChinese: boolean
  /** 4 and 7 a mock test, 10 a test before studying, 11 practice of weak points, 24 an arts pass test. */
  source: number | string
  /** The percentage of right answers expected in the next test, as a range. */
  min: number
  max: number
  homeworkKnowledgeStudyReportVO?: BookCoverage | null
  knowledgeHomeworkVOList: KnowledgePointReport[]
  /** The rest of the study plan: knowledge points of the book that are not on this paper. */
  studentKnowledgeBookVOList: PlanModule[]
  accuracyAnalysisVO: AccuracyComparison
}

type ListAnswer = { rows?: unknown; list?: unknown; data?: { rows?: unknown } | null } | null | undefined

/** Extracts the list, which the server wraps in several ways. */
function normalizeTrainingList(data: unknown): TrainingPaperEntry[] {
  const wrapped = data as ListAnswer
  return [data, wrapped?.rows, wrapped?.list, wrapped?.data?.rows].find(Array.isArray) ?? []
}

/** Encodes the ids, as they come from addresses and must not change the path. */
const pathOf = (name: string, ...ids: Id[]) => ['/parent/schedule', name, ...ids.map(encodeURIComponent)].join('/')

export const getSchedulePaper = (courseId: Id) => httpGet(pathOf('schedulePaper', courseId)).then(normalizeTrainingList)

export const getAllSchedule = (params: AllPapersQuery) => httpPost(pathOf('getAllSchedule'), params).then(normalizeTrainingList)

export const getPaperHomeworkInfo = (homeworkStudentId: Id) =>
  httpGet<{ bookId?: number } | null>(pathOf('homeworkStudentParams', homeworkStudentId))

export const getPaperHomeworkAnswer = (homeworkStudentId: Id) => httpGet<TrainingPaper | null>(pathOf('questionAnswer', homeworkStudentId))

export const getPaperInfo = (paperId: Id, studentId: Id) => httpGet<TrainingPaper | null>(pathOf('paperInfo', paperId), { studentId })

export const getEnglishPaperInfo = (paperId: Id, studentId: Id) =>
  httpGet<TrainingPaper | null>(pathOf('englishPaperInfo', paperId, studentId))

export const addWrongQuestion = errand<WrongQuestionRequest>(pathOf('addWrongQuestion'), { kind: 'other' })
