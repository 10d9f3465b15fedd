import { httpGet, httpPost } from '@/http/http'
import { errand } from './errand'
import type { Id, PageQuery } from './records'

/* The training papers that a lesson gives a child. */

export interface TrainingPaperEntry {
  /** The paper. An English one is fetched by it. */
  id: number
  /** The child's assignment of the paper: the key of its answer sheet and its report. */
  homeworkStudentId?: number
  title: string
  teacherName?: string
  /** The lesson's: "18:30" or "18:30:00". */
  scheduleStartTime?: string
  scheduleEndTime?: string
  /** Only the number 1 means finished. */
  isFinish?: number
  isEnglish?: boolean | number
}

/** An option of a choice, a blank with what belongs in it, or the one entry that says whether a statement is true. */
export interface AnswerOption {
  answerId?: number
  /** Text or HTML. */
  answer?: string
  /** 1 a right option, or a true statement. */
  isTrue?: number
}

export interface StudentAnswerItem {
  /** The option that was chosen. */
  answerId?: number
  /** What was written into a blank; of a statement, 1 when the child held it true and 0 when false. */
  answer?: string | number
  /** As the server graded it: 1 right, 0 wrong. */
  isTrue?: number | string
}

export interface PaperQuestion {
  questionId: number
  /** The layout in mathematics: 1 and 2 choice, 3 judgment, 4 and 7 fill-in, 5 and 8 composite. May be left to the group. */
  typeId?: number | string
  /** The layout in English: 1 and 2 choice, 4 judgment, 3 and 5 fill-in. Sub-questions make any a composite. */
  answerType?: number | string
  /** HTML; in mathematics with TeX formulas. */
  title?: string
  knowledgeName?: string
  /** The analysis, HTML. */
  parse?: string
  /** The options always come from here; on an answer sheet the right answer does too. */
  answer?: AnswerOption[]
  /** The right answer on a paper without the child's answers. */
  answers?: AnswerOption[]
  studentAnswer?: StudentAnswerItem[]
  sonQuestionList?: PaperQuestion[]
  /** It is in the child's wrong-question book. */
  isError?: boolean | number
}

export interface PaperQuestionGroup {
  typeId: number
  list: PaperQuestion[]
}

export interface TrainingPaper {
  title?: string
  bookId?: number
  /** With the child's answers. */
  questionList?: PaperQuestionGroup[]
  /** The paper alone. */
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
  /** A training paper. */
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

/** Minutes for the steps of a study plan. */
export interface PlanModule {
  knowledgeName: string
  /** Basics, worked examples, exercises, and the closing step. */
  jc: number
  lt: number
  st: number
  cor: number
  /** 0: the closing step is the wrong-question book. */
  type: number
  /** 0 to 5, or null while the point has no level. */
  lv?: number | null
}

export interface KnowledgePointReport extends PlanModule {
  /** The point's questions on this paper; only their number is used. */
  questionReportDTOList: unknown[]
  /** On this paper, and on all the child has answered. */
  correctRate: number
  rateNum?: number | null
  /** Progress on the point before and after this paper. */
  beforePoint?: number
  afterPoint?: number
  /** 1 to 5. */
  difficultLevelRate: number | string
  /** Suggested minutes. */
  studyTime?: number
}

/** How a paper covers its book, in points of knowledge. */
export interface BookCoverage {
  bookName: string
  /** Of the whole book. */
  num: number
  /** Tested for the first time, and learnt before. */
  newHomeworkKnowledge: number
  oldHomeworkKnowledge: number
  /** Found mastered, not mastered, and to be strengthened. */
  trueKnowledge: number
  falseKnowledge: number
  strongerKnowledge: number
}

/** The correct rates of the country, the province, the city and the child. */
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
  /** The correct rate that the next test is expected to reach. */
  min: number
  max: number
  homeworkKnowledgeStudyReportVO?: BookCoverage | null
  knowledgeHomeworkVOList: KnowledgePointReport[]
  /** Further points of the book that the study plan covers. */
  studentKnowledgeBookVOList: PlanModule[]
  accuracyAnalysisVO: AccuracyComparison
}

type ListAnswer = { rows?: unknown; list?: unknown; data?: { rows?: unknown } | null } | null | undefined

/** The server wraps its lists in several ways. */
function normalizeTrainingList(data: unknown): TrainingPaperEntry[] {
  const wrapped = data as ListAnswer
  return [data, wrapped?.rows, wrapped?.list, wrapped?.data?.rows].find(Array.isArray) ?? []
}

/** Ids come from routes, and must not be able to change the path. */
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
