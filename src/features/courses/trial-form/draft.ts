/*
 * Turns the form and the chosen lesson time into one flat record, and such a record back into
 * both. Reading is defensive, since stored data can be incomplete or have other types. The form
 * and the time are restored separately, because the time must be found again among the days that
 * are on offer now.
 */
import { fromJson, isRecord } from '@/http/fields'
import { sanitizeScoreInput } from '@/shared/courses/orderStudent'
import { EXAM_TYPE_LIST, GRADE_LIST, nameIn } from '@/shared/courses/trialLesson'
import { getGradeStageByGradeId, withoutStage, type Exam, type TrialForm } from './form'
import type { LessonTime, OfferedDay, WheelIndexes } from './times'

/* The draft of an unfinished form, which is stored on the phone. */

/** The chosen lesson time. If there is none, the texts are empty. */
export interface WishedTime {
  classDate: string
  timeSlotId: number | null
  startTime: string
  endTime: string
}

/**
 * `edition` includes the school stage, unlike `typedEdition`: "小学语文人教版" for grade 130.
 */
export interface Draft extends Omit<TrialForm, 'typedEdition'>, WishedTime {
  edition: string
}

export const toWishedTime = ({ day, slot }: LessonTime): WishedTime => ({
  classDate: day.date,
  timeSlotId: slot.id,
  startTime: slot.startTime,
  endTime: slot.endTime,
})

export const draftOf = ({ typedEdition, ...fields }: TrialForm, wish: WishedTime): Draft => ({
  ...fields,
  edition: getGradeStageByGradeId(fields.gradeId) + typedEdition,
  ...wish,
})

/**
 * Checks only that the result is an object. The types of its fields are unproven, so
 * `applyFormDraft` checks texts and lists itself.
 */
export function parseDraft(stored: unknown): Partial<Draft> | undefined {
  const draft = fromJson(stored)
  return isRecord(draft) ? draft : undefined
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

const restoreExam = (row: Partial<Exam> | null): Exam => ({
  type: row?.type ?? null,
  typeName: row?.typeName || nameIn(EXAM_TYPE_LIST, row?.type),
  totalScore: sanitizeScoreInput(row?.totalScore),
  score: sanitizeScoreInput(row?.score),
})

const normalizeGradeDisplayName = (name: string) => name.replace(/上$/, '')

/** Returns `form` with the values of the draft. */
export function applyFormDraft(form: TrialForm, draft: Partial<Draft>): TrialForm {
  // Without a grade in the draft, both the id and the name of `form` stay, so that they still
  // match.
  const hasGrade = draft.gradeId !== undefined && draft.gradeId !== null
  const gradeId = draft.gradeId ?? form.gradeId
  // Exams count only if there are as many rows as in `form`, because the position of a row decides
  // which server fields it fills.
  const hasExams = Array.isArray(draft.examInfo) && draft.examInfo.length === form.examInfo.length
  return {
    gradeId,
    gradeName: hasGrade ? normalizeGradeDisplayName(textOf(draft.gradeName) || nameIn(GRADE_LIST, gradeId)) : form.gradeName,
    typedEdition: withoutStage(textOf(draft.edition).trim(), gradeId),
    editionId: draft.editionId ?? null,
    subjectId: draft.subjectId ?? null,
    selectedBookId: draft.selectedBookId ?? null,
    bookImage: textOf(draft.bookImage),
    examInfo: hasExams ? draft.examInfo!.map(restoreExam) : form.examInfo,
    wishScore: sanitizeScoreInput(draft.wishScore),
    remark: textOf(draft.remark),
    selectedTagIds: Array.isArray(draft.selectedTagIds) ? draft.selectedTagIds : [],
  }
}

/** Returns the wheel positions of the chosen time, or undefined if it is no longer on offer. */
export function restoreTimeFromDraft(days: OfferedDay[], { classDate, timeSlotId, startTime, endTime }: Partial<WishedTime>) {
  // An unknown date gives -1, hence no slots and undefined. A slot also matches by its start and
  // end, in case its id has changed.
  const day = days.findIndex(({ date }) => date === classDate)
  const slots = days[day]?.slots ?? []
  const slot = slots.findIndex((offered) => offered.id === timeSlotId || (offered.startTime === startTime && offered.endTime === endTime))
  return slot < 0 ? undefined : ([day, slot] satisfies WheelIndexes)
}
