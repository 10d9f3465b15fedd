import { fromJson, isRecord } from '@/http/fields'
import { sanitizeScoreInput } from '@/shared/courses/orderStudent'
import { EXAM_TYPE_LIST, GRADE_LIST, nameIn } from '@/shared/courses/trialLesson'
import { getGradeStageByGradeId, withoutStage, type Exam, type TrialForm } from './form'
import type { LessonTime, OfferedDay, Places } from './times'

/* A form that was begun, as it is kept on the phone. */

/** The lesson time that was chosen; a text is empty for none. */
export interface WishedTime {
  classDate: string
  timeSlotId: number | null
  startTime: string
  endTime: string
}

export interface Draft extends Omit<TrialForm, 'typedEdition'>, WishedTime {
  edition: string
}

export const wishFor = ({ day, slot }: LessonTime): WishedTime => ({
  classDate: day.date,
  timeSlotId: slot.id,
  startTime: slot.startTime,
  endTime: slot.endTime,
})

export const draftOf = ({ typedEdition, ...kept }: TrialForm, wish: WishedTime): Draft => ({
  ...kept,
  edition: getGradeStageByGradeId(kept.gradeId) + typedEdition,
  ...wish,
})

export function parseDraft(stored: unknown): Partial<Draft> | undefined {
  const draft = fromJson(stored)
  return isRecord(draft) ? draft : undefined
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

const restoredExam = (row: Partial<Exam> | null): Exam => ({
  type: row?.type ?? null,
  typeName: row?.typeName || nameIn(EXAM_TYPE_LIST, row?.type),
  totalScore: sanitizeScoreInput(row?.totalScore),
  score: sanitizeScoreInput(row?.score),
})

const normalizeGradeDisplayName = (name: string) => name.replace(/上$/, '')

/** `form` with what the draft holds. */
export function applyFormDraft(form: TrialForm, draft: Partial<Draft>): TrialForm {
  const hasGrade = draft.gradeId !== undefined && draft.gradeId !== null
  const gradeId = draft.gradeId ?? form.gradeId
  const hasExams = Array.isArray(draft.examInfo) && draft.examInfo.length === form.examInfo.length
  return {
    gradeId,
    gradeName: hasGrade ? normalizeGradeDisplayName(textOf(draft.gradeName) || nameIn(GRADE_LIST, gradeId)) : form.gradeName,
    typedEdition: withoutStage(textOf(draft.edition).trim(), gradeId),
    editionId: draft.editionId ?? null,
    subjectId: draft.subjectId ?? null,
    selectedBookId: draft.selectedBookId ?? null,
    bookImage: textOf(draft.bookImage),
    examInfo: hasExams ? draft.examInfo!.map(restoredExam) : form.examInfo,
    wishScore: sanitizeScoreInput(draft.wishScore),
    remark: textOf(draft.remark),
    selectedTagIds: Array.isArray(draft.selectedTagIds) ? draft.selectedTagIds : [],
  }
}

/** Where a wished time stands, if it is still offered. */
export function restoreTimeFromDraft(days: OfferedDay[], { classDate, timeSlotId, startTime, endTime }: Partial<WishedTime>) {
  const day = days.findIndex(({ date }) => date === classDate)
  const slots = days[day]?.slots ?? []
  const slot = slots.findIndex((one) => one.id === timeSlotId || (one.startTime === startTime && one.endTime === endTime))
  return slot < 0 ? undefined : ([day, slot] satisfies Places)
}
