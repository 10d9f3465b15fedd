/*
 * Works out how many class hours a child has used and has left, from paid orders and finished
 * lessons, with no counter stored. `hoursOf` matches the lessons to their courses, `detailsOf`
 * groups the result, and `hourTotalsOf` adds up the children.
 */
import type { ClassHourDetail, StudentClassHour } from '@/api/student'
import type { Parent } from '../../state'
import { sum } from '../sum'
import { lessonsOf, payersOf } from './lessons'
import { paidCoursesOf, type Booking } from './timetable'

/** Adds the hours up by subject and type of course. Those without hours have no row. */
function detailsOf(parts: { item: Booking; hours: number }[]) {
  const rows = new Map<string, ClassHourDetail>()
  for (const { item, hours } of parts.filter(({ hours }) => hours > 0)) {
    const { subjectId, subjectName, courseType, goodsType: courseGoodsType } = item
    const key = [subjectName, courseType, courseGoodsType].join()
    // A later course of the same kind replaces the row with a higher sum, but the row keeps its
    // place in the map.
    rows.set(key, { subjectId, subjectName, courseType, courseGoodsType, classHourNum: (rows.get(key)?.classHourNum ?? 0) + hours })
  }
  return [...rows.values()]
}

function hoursOf(parent: Parent, { id, name }: Parent['students'][number]): StudentClassHour {
  const finished = lessonsOf(parent, id).filter(({ isFinished }) => isFinished)
  // Courses paid for by other parents count too. Lessons are matched by object identity, so
  // `paidCoursesOf` must return the same order objects on each call.
  const courses = payersOf(id)
    .flatMap(paidCoursesOf)
    .filter(({ item }) => item.studentId === id)
    .map((course) => ({ item: course.item, used: finished.filter(({ order }) => order === course).length }))
  // Two courses of 4 hours with 2 finished lessons give 2 used and 6 remaining. A trial without a
  // form has no lesson yet, but its hour counts as remaining.
  return {
    studentId: id,
    username: `lm${id}`,
    nickname: name,
    useClassHourNum: finished.length,
    remainingClassHourNum: sum(courses.map(({ item }) => item.num)) - finished.length,
    useClassHourDetail: detailsOf(courses.map(({ item, used }) => ({ item, hours: used }))),
    remainingClassHourDetail: detailsOf(courses.map(({ item, used }) => ({ item, hours: item.num - used }))),
  }
}

/** Returns the used and remaining class hours of each child with an account. */
export const classHoursOf = (parent: Parent) => parent.students.filter(({ formal }) => formal).map((student) => hoursOf(parent, student))

export function hourTotalsOf(parent: Parent) {
  const rows = classHoursOf(parent)
  return { used: sum(rows.map((row) => row.useClassHourNum)), remaining: sum(rows.map((row) => row.remainingClassHourNum)) }
}
