import type { FormalStudent } from '@/api/student'
import {
  fetchFormalStudents,
  getCachedFormalStudents,
  getMyCourseSelectedStudent,
  initMyCourseStudentAfterLogin,
  isFormalStudentsCacheLoaded,
} from '@/shared/account/students'

export interface Student {
  id: number
  nickname: string
}

const toStudent = (id: number, record?: FormalStudent): Student => ({ id, nickname: record?.nickname || record?.username || '同学' })

/**
 * Returns the student with the id from the page's address or, without such an id, the one chosen on the page "我的课程". Returns
 * undefined if the parent has no students. Throws if they can't be loaded.
 */
export async function findStudent(routeStudentId: number | null) {
  const chosen = getMyCourseSelectedStudent()
  if (!routeStudentId) {
    const student = chosen?.id ? chosen : await initMyCourseStudentAfterLogin()
    if (student?.id) return toStudent(student.id, student)
    if (!isFormalStudentsCacheLoaded()) throw new Error('the students could not be loaded')
    return undefined
  }
  const findIn = (students: (FormalStudent | undefined)[]) => students.find((student) => Number(student?.id) === routeStudentId)
  return toStudent(routeStudentId, findIn([chosen, ...getCachedFormalStudents()]) ?? findIn(await fetchFormalStudents().catch(() => [])))
}
