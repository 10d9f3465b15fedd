import { httpGet, httpPost } from '@/http/http'
import { readUserInfoFromStorage, session } from '@/http/session'
import type { UserProfile } from '@/store/account'

/* Who is signed in, for requests that name the parent. */

const positive = (...values: unknown[]) => {
  const value = Number(values.find((candidate) => candidate !== undefined && candidate !== null))
  return Number.isFinite(value) && value > 0 ? value : undefined
}

type CachedUser = Partial<UserProfile>
const userIdOf = (user?: CachedUser) => positive(user?.userId, user?.id)

/** Returns the signed-in parent's record from the store, or else from the phone's storage. */
export const getCachedUserInfo = () =>
  [session.userInfo(), readUserInfoFromStorage()].map((user) => user as CachedUser | undefined).find(userIdOf)

export const getCachedUserId = () => userIdOf(getCachedUserInfo())

export function getCachedParentId() {
  const user = getCachedUserInfo()
  return positive(user?.parentId, user?.id, user?.userId)
}

/* The parent's children. */

/** A child with an account of its own. */
export interface FormalStudent {
  id: number
  username?: string
  nickname?: string
  phone?: string
  grade?: string
  /** 1 for a boy, 0 or 2 for a girl. Some records have `gender` instead. */
  sex?: number | string
  gender?: number | string
  /** Path of the avatar. */
  logo?: string
  isDefault?: number | string
  parentId?: number
  /** Missing or 0: active. */
  status?: number
}

/** A child without an account, entered to buy a course for it. */
export interface TemporaryStudent {
  id: number
  name: string
  phone: string
  parentId: number
}

/** `type` "0": the children for whom a course can be bought, "1": those whose courses can be viewed. */
export const getStudentByParentId = (type: '0' | '1' = '0') =>
  httpGet<FormalStudent[] | { list: FormalStudent[] }>('/parent/getStudentByParentId', { type })

export const getTemporaryStudent = () => httpGet<TemporaryStudent[]>('/parent/getTemporaryStudent')
export const addTemporaryStudent = (student: { name: string; phone: string }) =>
  httpPost<TemporaryStudent>('/parent/addTemporaryStudent', student)
export const deleteTemporaryStudent = (id: number) => httpPost<void>('/parent/deleteTemporaryStudent', undefined, { id })
export const queryStudentList = ({ phone, name }: { phone: string; name: string }) =>
  httpGet<FormalStudent[]>('/parent/goods/queryStudentList', { phone, name })
export const setDefaultStudent = (studentId: number) => httpPost<void>('/parent/setStudentIsDefault', undefined, { studentId })

/* Their lessons with a teacher. */

interface TimeOfDay {
  hour: number
  minute: number
  second: number
  nano: number
}

export interface ScheduleLesson {
  id: number
  scheduleId: number
  classId: number
  studentId: number
  /** 0 upcoming, 1 and 2 finished. */
  status: number
  type: number
  orderNum: string
  className: string
  teacherId: number
  teacherName: string
  /** "2026-06-05" */
  scheduleDate: string
  scheduleStart: string | TimeOfDay
  scheduleEnd: string | TimeOfDay
  classHourType: number
  classHour: number
  classroomTitle: string
  classroomLink: string
  /** Address of the replay. Empty if there is none yet. */
  courseReplay: string
  /** When the student checked in. */
  clock: string
  star: number
  evaluate: string
  evaluateDate: string
  createTime: string
  remark: string
  bookId?: number
}

export interface ClassHourDetail {
  /** 0 trial, 1 formal lesson. */
  courseGoodsType: number
  /** 0 one-to-one, 1 one-to-many. */
  courseType: number
  subjectId: number
  subjectName: string
  classHourNum: number
}

export interface StudentClassHour {
  studentId: number
  username: string
  nickname: string
  useClassHourNum: number
  remainingClassHourNum: number
  useClassHourDetail: ClassHourDetail[]
  remainingClassHourDetail: ClassHourDetail[]
}
