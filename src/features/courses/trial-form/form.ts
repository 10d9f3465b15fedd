import type { CatalogueBook, ExperienceOrderRemark } from '@/api/goods'
import type { OrderRemark } from '@/api/orders'
import type { PaymentId } from '@/api/payments'
import { MAX_EXAM_SCORE, sanitizeScoreInput } from '@/shared/courses/orderStudent'
import { hasSameValues } from '@/shared/errands/useCheckedSend'
import { formatClassDate, formatTimeToHms, type LessonTime } from './times'

/* The form in which a parent describes their child before a trial lesson. */

/** One of the child's last exams. The scores are texts of digits, or empty. */
export interface Exam {
  type: number | null
  typeName: string
  totalScore: string
  score: string
}

export interface TrialForm {
  gradeId: number | null
  gradeName: string
  /** Subject and edition, "语文人教版", without the school stage ("小学"). */
  typedEdition: string
  /** These three identify a book that was chosen from the catalogue. Null if the edition was only typed. */
  editionId: number | null
  subjectId: number | null
  selectedBookId: number | null
  bookImage: string
  examInfo: Exam[]
  wishScore: string
  remark: string
  /** In the order in which they were chosen. */
  selectedTagIds: number[]
}

/** The server's fields for the exams are `examTypeOne`, `examTypeTwo` and so on. */
const EXAM_SUFFIXES = ['One', 'Two', 'Three'] as const
export const NO_BOOK = { editionId: null, subjectId: null, selectedBookId: null }

export const emptyForm = (): TrialForm => ({
  gradeId: null,
  gradeName: '',
  typedEdition: '',
  ...NO_BOOK,
  bookImage: '',
  examInfo: EXAM_SUFFIXES.map(() => ({ type: null, typeName: '', totalScore: '', score: '' })),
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

/** Returns the search terms for the catalogue. The first two typed characters are the subject, the rest is the edition. */
export const bookQueryOf = ({ gradeId, gradeName, typedEdition }: TrialForm) => ({
  editionName: typedEdition.slice(SUBJECT_LENGTH).trim(),
  subjectName: (getGradeStageByGradeId(gradeId) + typedEdition.slice(0, SUBJECT_LENGTH)).trim(),
  gradeName,
})

/** Returns a message about what is missing for a search in the catalogue, or an empty text. */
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

/** Returns the typed score, but at most the total score of the exam. */
export function limitToTotal(typed: string, totalScore: string) {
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

/** Returns a message about the first thing that is missing or wrong, or an empty text if the form can be sent. */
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
      [`examType${EXAM_SUFFIXES[index]}`, type ?? undefined],
      [`examTotalScore${EXAM_SUFFIXES[index]}`, numberOf(totalScore)],
      [`examScore${EXAM_SUFFIXES[index]}`, numberOf(score)],
    ]),
  ) as Partial<ExperienceOrderRemark>

/** Returns the record for the server. The form must be valid. Fields that are undefined are not sent. */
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

/**
 * Whether the form that the server has stored with the order is the one that was sent. The server may write date and times in another way:
 * "2026-03-08T00:00:00", "18:30". It may have stored the form under another id of the order, and returns neither the book nor its photo.
 */
export function isSameForm(stored: OrderRemark, sent: ExperienceOrderRemark) {
  const { experienceOrderId, subjectId, editionId, bookImage } = sent
  const { classDate, startTime, endTime } = stored
  const written = {
    classDate: formatClassDate(classDate ?? ''),
    startTime: formatTimeToHms(startTime ?? ''),
    endTime: formatTimeToHms(endTime ?? ''),
  }
  return hasSameValues({ ...stored, ...written, experienceOrderId, subjectId, editionId, bookImage }, sent)
}
