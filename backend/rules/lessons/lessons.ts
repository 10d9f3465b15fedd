import type { ScheduleLesson } from '@/api/student'
import { Refusal } from '../../refusal'
import { state, type Parent } from '../../state'
import { byTime, lessonsPaidBy, paidCoursesOf, type Lesson } from './timetable'

/** Returns the parents who have paid for courses of a child: its own, or others who have ordered for it. */
export const payersOf = (studentId: number) =>
  state.parents.filter((payer) => paidCoursesOf(payer).some(({ item }) => item.studentId === studentId))

/** The lessons of one of the parent's own children, earliest first. */
export function lessonsOf(parent: Parent, studentId: unknown): Lesson[] {
  const student = parent.students.find(({ id, formal }) => formal && id === Number(studentId))
  if (!student) throw new Refusal('没有找到这位学生')
  return payersOf(student.id)
    .flatMap(lessonsPaidBy)
    .filter(({ order }) => order.item.studentId === student.id)
    .sort(byTime)
}

const FIRST_MEETING_NUMBER = 500_000_000

/** Returns a lesson as the app expects it. The web page of the classroom is on this server, at `origin`. */
export function toScheduleLesson(
  { id, order, class: courseClass, topic, day, start, end, isFinished }: Lesson,
  origin: string,
): ScheduleLesson {
  const classroom = `${origin}/site/classroom.html`
  const meeting = String(FIRST_MEETING_NUMBER + order.id).replace(/\B(?=(\d{3})+$)/g, '-')
  return {
    id,
    scheduleId: id,
    classId: courseClass.classId,
    bookId: courseClass.book.bookId,
    studentId: order.item.studentId!,
    status: Number(isFinished),
    type: order.item.goodsType,
    orderNum: String(order.id),
    className: `${courseClass.name}：${topic}`,
    teacherId: courseClass.teacherId,
    teacherName: courseClass.teacherName,
    scheduleDate: day,
    scheduleStart: start,
    scheduleEnd: end,
    classHourType: 1,
    classHour: 1,
    classroomTitle: `演示课堂 ${meeting}`,
    classroomLink: `${classroom}?lesson=${id}`,
    courseReplay: isFinished ? `${classroom}?replay=${id}` : '',
    clock: isFinished ? `${day} ${start}` : '',
    ...{ star: 0, evaluate: '', evaluateDate: '', remark: '' },
    createTime: order.createTime,
  }
}

/**
 * Returns upcoming lessons if `statusList` contains 0, and finished ones if it contains 1. The earliest comes first, but the latest if
 * only finished lessons are requested.
 */
export function lessonsWithStatus(parent: Parent, studentId: unknown, statusList: unknown) {
  if (!Array.isArray(statusList)) throw new Refusal('请选择课程状态')
  const lessons = lessonsOf(parent, studentId).filter(({ isFinished }) => statusList.includes(Number(isFinished)))
  return statusList.includes(0) ? lessons : lessons.reverse()
}
