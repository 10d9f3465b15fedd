import { getCachedParentId, getStudentByParentId, getTemporaryStudent, type FormalStudent, type TemporaryStudent } from '@/api/student'
import { getStaticFileUrl } from '@/http/hosts'
import { session } from '@/http/session'
import { readStoredRecord } from '@/phone/storage'
import { storeForParent } from '@/store/parentData'
import { onLogout } from '@/store/token'
import { getMockFormalStudents } from './demoCourses'
import { isMyCourseMockPhone } from './featurePhones'

/* The students of the signed-in parent, who can buy a course for them and look at their lessons. */

export const MAX_STUDENT_COUNT = 10
const STORAGE_KEY_SELECTED_STUDENT = 'COURSE_SELECTED_STUDENT'
const STORAGE_KEY_MY_COURSE_STUDENT = 'MY_COURSE_SELECTED_STUDENT'
const UNNAMED = '未命名'

/**
 * A student for whom a course can be bought. Formal students have an account, temporary ones were only entered by the parent. A formal and
 * a temporary student may have the same id.
 */
export interface MergedStudent {
  id: number
  sourceType: 'formal' | 'temporary'
  nickname: string
  phone: string
  username?: string
  parentId?: number
  isDefault?: 0 | 1
}

/** Returns a stored record, or undefined if it has no id. */
function readStored<T extends { id: number }>(key: string) {
  const record = readStoredRecord<T>(key)
  return record?.id === undefined || record.id === null ? undefined : record
}

/* The students for whom the parent can buy a course, formal and temporary ones. */

const normalizeIsDefault = (value: unknown) => (Number(value) === 1 ? 1 : 0)
const isSameStudent = (one: MergedStudent, other: MergedStudent) => one.id === other.id && one.sourceType === other.sourceType
export const getStudentListKey = ({ sourceType, id }: MergedStudent) => `${sourceType}-${id}`

/** Returns the active students. The server's answer is a list, or a record that contains it. */
function normalizeStudentList(answer: unknown): FormalStudent[] {
  const list = Array.isArray(answer) ? answer : (answer as { list?: unknown } | null | undefined)?.list
  return Array.isArray(list) ? (list as FormalStudent[]).filter(({ status }) => Number(status ?? 0) === 0) : []
}

const normalizeTemporaryList = (answer: unknown): TemporaryStudent[] =>
  Array.isArray(answer) ? (answer as TemporaryStudent[]).filter(({ id }) => id !== undefined && id !== null) : []

export const mapFormalStudent = ({ id, nickname, username, phone, parentId, isDefault }: FormalStudent): MergedStudent => ({
  id,
  sourceType: 'formal',
  nickname: nickname || username || UNNAMED,
  phone: phone || '',
  username,
  parentId,
  isDefault: normalizeIsDefault(isDefault),
})

export const mapTemporaryStudent = ({ id, name, phone, parentId }: TemporaryStudent): MergedStudent => ({
  id,
  sourceType: 'temporary',
  nickname: name || UNNAMED,
  phone: phone || '',
  parentId,
})

/** If there are too many students, temporary ones are left out first. */
const mergeStudentLists = (formal: unknown, temporary: unknown) =>
  [...normalizeStudentList(formal).map(mapFormalStudent), ...normalizeTemporaryList(temporary).map(mapTemporaryStudent)].slice(
    0,
    MAX_STUDENT_COUNT,
  )

export const fetchTemporaryStudents = async () => normalizeTemporaryList(await getTemporaryStudent()).map(mapTemporaryStudent)

/**
 * Returns the formal students, followed by the temporary ones. Rejects if the formal ones can't be loaded: a purchase could otherwise be for
 * another child. If only the temporary ones can't be loaded, returns the formal ones, or rejects if the parent has none.
 */
export async function fetchMergedStudents() {
  const temporary = getTemporaryStudent()
  const students = mergeStudentLists(...(await Promise.all([getStudentByParentId('0'), temporary.catch(() => [])])))
  if (!students.length) await temporary
  return students
}

export function getSelectedStudent(): MergedStudent | undefined {
  const stored = readStored<MergedStudent>(STORAGE_KEY_SELECTED_STUDENT)
  return stored && { ...stored, sourceType: stored.sourceType || 'formal' }
}

export const setSelectedStudent = (student?: MergedStudent | null) => storeForParent(STORAGE_KEY_SELECTED_STUDENT, student ?? undefined)

const isFormalDefault = (student: MergedStudent) => student.sourceType === 'formal' && normalizeIsDefault(student.isDefault) === 1
export const isDefaultStudent = isFormalDefault

/** Returns the student for whom a course is bought: the one chosen earlier, or else the account's default, or else the first. */
export function resolveActiveStudent(students: MergedStudent[]) {
  const chosen = getSelectedStudent()
  if (chosen) return students.find((student) => isSameStudent(student, chosen)) ?? chosen
  return students.find(isFormalDefault) ?? students[0]
}

export const isOwnAccountStudent = ({ parentId: owner }: MergedStudent, parentId = getCachedParentId()) =>
  !parentId || !owner || Number(owner) === Number(parentId)

export const canSetAsDefaultStudent = (student: MergedStudent, parentId?: number) =>
  student.sourceType === 'formal' && isOwnAccountStudent(student, parentId)

export function formatStudentAccountLabel({ sourceType, nickname, phone, username }: MergedStudent) {
  const name = nickname || UNNAMED
  if (sourceType === 'temporary') return phone ? `${name} ${phone}` : name
  return username ? `${name} (学生账号${username})` : name
}

/* The students whose lessons the my-course pages show: only formal ones. */

let formalStudents: FormalStudent[] | undefined

export const getCachedFormalStudents = () => formalStudents ?? []
export const isFormalStudentsCacheLoaded = () => !!formalStudents
function setFormalStudentsCache(students: FormalStudent[]) {
  formalStudents = students
}

export function clearFormalStudentsCache() {
  formalStudents = undefined
  setMyCourseSelectedStudent()
}
onLogout(clearFormalStudentsCache)

export async function fetchFormalStudents() {
  const token = session.token()
  const students = normalizeStudentList(await getStudentByParentId('1'))
  // The parent has signed out meanwhile: another parent must not see these students.
  if (session.token() !== token) return []
  setFormalStudentsCache(!students.length && isMyCourseMockPhone() ? getMockFormalStudents() : students)
  return getCachedFormalStudents()
}

export const getMyCourseSelectedStudent = () => readStored<FormalStudent>(STORAGE_KEY_MY_COURSE_STUDENT)
export const setMyCourseSelectedStudent = (student?: FormalStudent | null) =>
  storeForParent(STORAGE_KEY_MY_COURSE_STUDENT, student ?? undefined)

export function resolveMyCourseStudent(students: FormalStudent[]): FormalStudent | undefined {
  const chosen = getMyCourseSelectedStudent()
  return students.find(({ id }) => id === chosen?.id) ?? students[0]
}

/** Chooses the student whose courses are shown: the one chosen earlier if still listed, or else the first. */
export async function initMyCourseStudentAfterLogin() {
  try {
    const students = await fetchFormalStudents()
    if (!students.length) return undefined
    const chosen = getMyCourseSelectedStudent()
    if (chosen && students.some(({ id }) => id === chosen.id)) return chosen
    setMyCourseSelectedStudent(students[0])
    return students[0]
  } catch (error) {
    console.error('初始化我的课程学生失败', error)
    return getMyCourseSelectedStudent()
  }
}

const GIRL = /^(0|2|女|female|f)$/
const BOY = /^(1|男|male|m)$/
const GIRLS_NAME = /红|妹|婷|芳|丽|娟|娜|薇|雪|琳|瑶|萱|诗|悦|柔|陌陌/

/** Whether a student is a girl. If the record doesn't say so, guesses by the name. */
export function isFemaleStudent(student?: Pick<FormalStudent, 'sex' | 'gender' | 'nickname' | 'username'> | null) {
  if (!student) return false
  const sex = String(student.sex ?? student.gender ?? '')
    .trim()
    .toLowerCase()
  if (GIRL.test(sex) || BOY.test(sex)) return GIRL.test(sex)
  if (sex && [0, 1, 2].includes(Number(sex))) return Number(sex) !== 1
  return GIRLS_NAME.test(student.nickname || student.username || '')
}

export function formatMyCourseStudentName(student?: Pick<FormalStudent, 'nickname' | 'username'> | null) {
  const name = student?.nickname || student?.username || ''
  return name.endsWith('同学') ? name : `${name}同学`
}

export const formatStudentAvatar = (logo?: string) => getStaticFileUrl(logo || 'images/default-avatar.png')
