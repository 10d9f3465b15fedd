import type { CatalogueBook, ExperienceOrderRemark } from '@/api/goods'
import type { PaymentId } from '@/api/payments'
import { MAX_EXAM_SCORE, sanitizeScoreInput } from '@/shared/courses/orderStudent'
import { formatClassDate, formatTimeToHms, type LessonTime } from './times'

/* What a parent tells of the child before its trial lesson. */

/** Scores are digits as typed, empty for none. */
export interface Exam {
  type: number | null
  typeName: string
  totalScore: string
  score: string
}

export interface TrialForm {
  gradeId: number | null
  gradeName: string
  /** Subject and keyword, "语文人教版", without the grade's stage word. */
  typedEdition: string
  /** Of the book that was chosen from the catalogue. */
  editionId: number | null
  subjectId: number | null
  selectedBookId: number | null
  bookImage: string
  examInfo: Exam[]
  wishScore: string
  remark: string
  /** In the order of choosing. */
  selectedTagIds: number[]
}

const EXAMS = ['One', 'Two', 'Three'] as const
export const NO_BOOK = { editionId: null, subjectId: null, selectedBookId: null }

export const emptyForm = (): TrialForm => ({
  gradeId: null,
  gradeName: '',
  typedEdition: '',
  ...NO_BOOK,
  bookImage: '',
  examInfo: EXAMS.map(() => ({ type: null, typeName: '', totalScore: '', score: '' })),
  wishScore: '',
  remark: '',
  selectedTagIds: [],
})

/* The textbook. */

const STAGES = [
  { word: '小学', from: 110, to: 160 },
  { word: '初中', from: 170, to: 190 },
  { word: '高中', from: 210, to: 230 },
]
const SUBJECT_LENGTH = 2

export const getGradeStageByGradeId = (id: number | null) => STAGES.find(({ from, to }) => id && id >= from && id <= to)?.word ?? ''

export function withoutStage(text: string, gradeId: number | null) {
  const stage = getGradeStageByGradeId(gradeId)
  return text.startsWith(stage) ? text.slice(stage.length) : text
}

/** What the catalogue is asked: the first two characters name the subject, the rest the edition. */
export const bookQueryOf = ({ gradeId, gradeName, typedEdition }: TrialForm) => ({
  editionName: typedEdition.slice(SUBJECT_LENGTH).trim(),
  subjectName: (getGradeStageByGradeId(gradeId) + typedEdition.slice(0, SUBJECT_LENGTH)).trim(),
  gradeName,
})

/** Why the catalogue can't be asked yet; empty when it can. */
export function objectionToLookup(form: TrialForm) {
  if (!form.gradeName) return '请先选择学生年级'
  if (form.typedEdition.length < SUBJECT_LENGTH) return '请先输入学科（如语文、数学）'
  return bookQueryOf(form).editionName ? '' : '请输入版本关键词'
}

export const formatBookEditionDisplay = ({ subjectName, editionName, gradeName }: CatalogueBook) =>
  [subjectName, editionName, gradeName].join('')

export const fieldsOfBook = (book: CatalogueBook, gradeId: number | null) => ({
  typedEdition: withoutStage(book.subjectName ?? '', gradeId).slice(0, SUBJECT_LENGTH) + (book.editionName ?? ''),
  editionId: book.editionId,
  subjectId: book.subjectId,
  selectedBookId: book.bookId,
})

/* Scores. */

/** What stays of a typed score: never more than the paper's total, if that is known. */
export function scoreWithin(typed: string, totalScore: string) {
  const score = sanitizeScoreInput(typed)
  return totalScore && Number(score) > Number(totalScore) ? totalScore : score
}

const isOutOfRange = (score: string) => !!score && (Number(score) <= 0 || Number(score) > MAX_EXAM_SCORE)

function objectionToExam({ totalScore, score }: Exam, index: number) {
  const exam = `第${index + 1}次考试`
  if (isOutOfRange(totalScore)) return `${exam}总分不能超过${MAX_EXAM_SCORE}`
  if (Number(score) > MAX_EXAM_SCORE) return `${exam}分数不能超过${MAX_EXAM_SCORE}`
  return totalScore && Number(score) > Number(totalScore) ? `${exam}分数不能大于总分` : ''
}

/* Sending. */

/** The first thing that is missing or wrong; empty when the form can be sent. */
export function validateForm(form: TrialForm, time?: LessonTime) {
  if (!form.gradeId) return '请选择学生年级'
  if (!form.typedEdition.trim()) return '请输入书本版本'
  const wrongExam = form.examInfo.map(objectionToExam).find(Boolean)
  if (wrongExam) return wrongExam
  if (isOutOfRange(form.wishScore)) return `期望提高分数不能超过${MAX_EXAM_SCORE}`
  return time ? '' : '请选择期望上课时间'
}

const numberOf = (digits: string) => (digits ? Number(digits) : undefined)

const examFields = (exams: Exam[]) =>
  Object.fromEntries(
    exams.flatMap(({ type, totalScore, score }, index) => [
      [`examType${EXAMS[index]}`, type ?? undefined],
      [`examTotalScore${EXAMS[index]}`, numberOf(totalScore)],
      [`examScore${EXAMS[index]}`, numberOf(score)],
    ]),
  ) as Partial<ExperienceOrderRemark>

/** The record of a form that has passed its checks. What is undefined is not sent. */
export const remarkOf = (experienceOrderId: PaymentId, form: TrialForm, { day, slot }: LessonTime): ExperienceOrderRemark => ({
  experienceOrderId,
  gradeId: Number(form.gradeId),
  subjectId: form.subjectId || undefined,
  editionId: form.editionId || undefined,
  edition: (getGradeStageByGradeId(form.gradeId) + form.typedEdition).trim(),
  bookImage: form.bookImage || undefined,
  ...examFields(form.examInfo),
  remark: form.remark.trim(),
  tags: form.selectedTagIds.join(',') || undefined,
  classDate: formatClassDate(day.date),
  startTime: formatTimeToHms(slot.startTime),
  endTime: formatTimeToHms(slot.endTime),
  wishScore: numberOf(form.wishScore),
})
