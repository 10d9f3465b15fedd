/*
 * Turns the ids in a request into a child and a lesson, and refuses those that the viewer may not
 * see. `pupilOf` makes this check, and `pupilAndLesson` relies on it after finding the child
 * through the lesson's order. The other functions read classes and finished lessons from the
 * resulting `Pupil` without checking again.
 */
import type { ClassBook } from '@/api/learningReport'
import { Refusal } from '../../refusal'
import { state, type Parent } from '../../state'
import { lessonsOf } from '../lessons/lessons'
import { paidCoursesOf, type Lesson } from '../lessons/timetable'
import { isTeamMember } from '../team/referrals'

/** A child whose schoolwork the signed-in parent may see. */
export interface Pupil {
  id: number
  /**
   * The child's own parent, who is not the viewer if the child belongs to a team member.
   */
  parent: Parent
  /** Finished and upcoming lessons, earliest first. */
  lessons: Lesson[]
}

/** Returns one of the viewer's own children, or a child of a team member. Refuses all others. */
export function pupilOf(viewer: Parent, studentId: unknown): Pupil {
  const id = Number(studentId)
  // An id that is not a number becomes NaN, which equals no student's id.
  const parent = state.parents.find(({ students }) => students.some((student) => student.id === id))
  if (!parent || (parent !== viewer && !isTeamMember(viewer, parent.id))) throw new Refusal('没有找到这位学生')
  return { id, parent, lessons: lessonsOf(parent, id) }
}

export function pupilAndLesson(viewer: Parent, lessonId: unknown) {
  // The last three digits of a lesson's id count within its order: lesson 7003 belongs to order 7.
  const orderId = Math.floor(Number(lessonId) / 1000)
  const order = state.parents.flatMap(paidCoursesOf).find(({ id }) => id === orderId)
  // Without an order, the student's id is undefined and `pupilOf` refuses.
  const pupil = pupilOf(viewer, order?.item.studentId)
  const lesson = pupil.lessons.find(({ id }) => id === Number(lessonId))
  if (!lesson) throw new Refusal('没有找到这节课')
  return { pupil, lesson }
}

/**
 * The map keeps one entry for each class, however many lessons it has.
 */
export const classesOf = ({ lessons }: Pupil) =>
  [...new Map(lessons.map((lesson) => [lesson.class.classId, lesson.class])).values()].sort((one, other) => one.classId - other.classId)

export const finishedLessonsOf = ({ lessons }: Pupil, classId: number) =>
  lessons.filter((lesson) => lesson.isFinished && lesson.class.classId === classId)

export const classBooksOf = (pupil: Pupil): ClassBook[] => classesOf(pupil).map(({ classId, book }) => ({ id: classId, classId, ...book }))
