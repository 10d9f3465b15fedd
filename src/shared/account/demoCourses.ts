/*
 * Builds fixed demo records for two students and answers lesson queries in the same paged shape as
 * the API types describe. The student list is the base: class hours are mapped from it, and the
 * lessons refer to its ids. Both lesson lists are built once, when the module loads, by one
 * function that fills in the fields a draft leaves out. A query then picks one list, keeps the
 * lessons of one student and cuts out a page.
 */
import type { FormalStudent, ScheduleLesson, StudentClassHour } from '@/api/student'
import type { Paged } from '@/api/records'
import { WEB_SITE_BASE } from '@/http/hosts'

/* Demo data: two students with lessons and class hours. The my-course pages show it to the parent whose phone is `VITE_DEMO_PHONE`. */

const CLASSROOM = import.meta.env.VITE_DEMO_CLASSROOM || `${WEB_SITE_BASE}/classroom.html`
const BOY_ID = 900001
const GIRL_ID = 900002
const MOCK_STUDENT_IDS = [BOY_ID, GIRL_ID]

/**
 * The cast only satisfies the compiler. The comparison is strict, so the text '900001' does not
 * count as a demo id.
 */
export const isMockStudentId = (id: unknown) => MOCK_STUDENT_IDS.includes(id as number)

export const getMockFormalStudents = (): FormalStudent[] => [
  { id: BOY_ID, username: 'demo01', nickname: '小明', phone: '13800000001', grade: '三年级', sex: 1, isDefault: 1 },
  { id: GIRL_ID, username: 'demo02', nickname: '小雨', phone: '13800000002', grade: '五年级', sex: 0, isDefault: 0 },
]

const classHours = (classHourNum: number, courseGoodsType = 1) => ({
  courseGoodsType,
  courseType: 0,
  subjectId: 1,
  subjectName: '小学英语',
  classHourNum,
})

/**
 * Index 0 is the boy, the other the girl. Each total must equal the sum of its details: the boy's
 * 3 used hours are 1 + 2.
 */
export const getMockClassHourList = (): StudentClassHour[] =>
  getMockFormalStudents().map(({ id, username = '', nickname = '' }, index) => ({
    studentId: id,
    username,
    nickname,
    useClassHourNum: index ? 1 : 3,
    remainingClassHourNum: index ? 9 : 17,
    useClassHourDetail: index ? [classHours(1, 0)] : [classHours(1, 0), classHours(2)],
    remainingClassHourDetail: [classHours(index ? 9 : 17)],
  }))

const oClock = (hour: number) => ({ hour, minute: 0, second: 0, nano: 0 })

type LessonDraft = Partial<ScheduleLesson> & Pick<ScheduleLesson, 'id' | 'studentId' | 'className'>

/** Returns a lesson, with demo values for the fields that are not given. */
function createMockCourse(lesson: LessonDraft): ScheduleLesson {
  // A draft without a status counts as unfinished, in line with the default `status: 0` below.
  const isFinished = lesson.status === 1
  // Needed before the object is built, because other fields contain it: '2026-05-22' gives the
  // clock '2026-05-22 13:58:00', two minutes before the lesson starts.
  const scheduleDate = lesson.scheduleDate ?? '2026-06-05'
  // The draft is spread last so that its values replace the defaults.
  return {
    scheduleId: lesson.id,
    classId: lesson.id,
    type: 1,
    status: 0,
    orderNum: `MOCK${lesson.id}`,
    clock: isFinished ? `${scheduleDate} 13:58:00` : '',
    star: isFinished ? 5 : 0,
    evaluate: isFinished ? '课堂专注，发音清晰，继续加油！' : '',
    evaluateDate: isFinished ? `${scheduleDate} 15:10:00` : '',
    courseReplay: isFinished ? `${CLASSROOM}?replay=${lesson.id}` : '',
    createTime: '2026-05-20 10:00:00',
    teacherId: 10001,
    teacherName: '林老师',
    scheduleDate,
    scheduleStart: oClock(14),
    scheduleEnd: oClock(15),
    classHourType: 1,
    classHour: 1,
    remark: '',
    classroomTitle: '英语小课堂',
    classroomLink: `${CLASSROOM}?lesson=${lesson.id}`,
    ...lesson,
  }
}

const MOCK_FINISHED_COURSES = [
  { id: 910001, studentId: BOY_ID, className: '自然拼读：短元音', scheduleDate: '2026-05-22' },
  { id: 910002, studentId: BOY_ID, className: '自然拼读：长元音', scheduleDate: '2026-05-29' },
  { id: 910003, studentId: BOY_ID, className: '我的一天', scheduleDate: '2026-06-05' },
  { id: 910004, studentId: GIRL_ID, className: '阅读入门：小红帽', scheduleDate: '2026-06-06' },
].map((lesson) => createMockCourse({ ...lesson, status: 1 }))

const MOCK_UPCOMING_COURSES = [
  { id: 920001, studentId: BOY_ID, className: '动物园的一天', scheduleDate: '2026-06-12' },
  { id: 920002, studentId: BOY_ID, className: '问路与指路', scheduleDate: '2026-06-19' },
  { id: 920003, studentId: GIRL_ID, className: '阅读入门：三只小猪', scheduleDate: '2026-06-13' },
].map((lesson) => createMockCourse({ ...lesson, status: 0 }))

interface LessonQuery {
  studentId: number
  statusList: number[]
  pageNum: number
  pageSize: number
}

/**
 * For the boy's three finished lessons and a page size of 2, page 1 has two lessons, page 2 has
 * one and page 3 is empty, with `totalPage` 2.
 */
export function getMockScheduleInfo({
  studentId,
  statusList,
  pageNum,
  pageSize,
}: LessonQuery): Paged<ScheduleLesson> & { pageSize: number } {
  // A single 1 or 2 selects the finished lessons, even next to other statuses. An empty list
  // selects the upcoming ones.
  const isFinished = statusList.includes(1) || statusList.includes(2)
  const lessons = (isFinished ? MOCK_FINISHED_COURSES : MOCK_UPCOMING_COURSES).filter((lesson) => lesson.studentId === studentId)
  // A page number below 1 would give a negative start, which `slice` counts from the end of the
  // list.
  const start = Math.max(0, (pageNum - 1) * pageSize)
  return {
    pageNum,
    pageSize,
    totalPage: Math.max(1, Math.ceil(lessons.length / pageSize)),
    total: lessons.length,
    list: lessons.slice(start, start + pageSize),
  }
}
