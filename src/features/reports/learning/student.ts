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

const named = (id: number, record?: FormalStudent): Student => ({ id, nickname: record?.nickname || record?.username || '同学' })

/** The student whom the address names, else the one chosen in "my courses"; none when the parent has none. */
export async function findStudent(routeStudentId: number | null) {
  const chosen = getMyCourseSelectedStudent()
  if (!routeStudentId) {
    const student = chosen?.id ? chosen : await initMyCourseStudentAfterLogin()
    if (student?.id) return named(student.id, student)
    if (!isFormalStudentsCacheLoaded()) throw new Error('the students could not be loaded')
    return undefined
  }
  const among = (students: (FormalStudent | undefined)[]) => students.find((student) => Number(student?.id) === routeStudentId)
  return named(routeStudentId, among([chosen, ...getCachedFormalStudents()]) ?? among(await fetchFormalStudents().catch(() => [])))
}
