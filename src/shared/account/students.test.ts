/*
 * Checks which students a parent is offered, which of them a purchase or the my-course pages use,
 * and how they are labelled. The student API is mocked, so each test sets the server's answers
 * before it calls the code, and puts an earlier choice in place with `store`. The loaded formal
 * students are kept in a variable of the tested module, which outlives a single test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getStudentByParentId, getTemporaryStudent } from '@/api/student'
import { session } from '@/http/session'
import { store } from '@/phone/storage'
import { getMockScheduleInfo } from './demoCourses'
import {
  canSetAsDefaultStudent,
  clearFormalStudentsCache,
  fetchMergedStudents,
  formatMyCourseStudentName,
  formatStudentAccountLabel,
  getMyCourseSelectedStudent,
  getSelectedStudent,
  initMyCourseStudentAfterLogin,
  isFemaleStudent,
  isFormalStudentsCacheLoaded,
  mapFormalStudent,
  mapTemporaryStudent,
  resolveActiveStudent,
} from './students'

vi.mock('@/api/student')

/**
 * Without a `status` a formal student counts as active. Formal and temporary ids overlap on
 * purpose, since only the source type tells such students apart.
 */
const formal = (id: number, more = {}) => ({ id, nickname: `学生${id}`, parentId: 7, ...more })
const temporary = (id: number) => ({ id, name: `临时${id}`, phone: '13900000000', parentId: 7 })
const ids = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
  // Comes after the reset, which would drop this silent implementation again.
  // `initMyCourseStudentAfterLogin` logs the failures it catches.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

test('at most ten students are offered, formal ones first, and only formal ones if the temporary ones fail to load', async () => {
  // Student 99 is dropped for its status, which leaves 8 formal and 5 temporary students. Cut to
  // ten, the list keeps only the temporary ones 1 and 2.
  vi.mocked(getStudentByParentId).mockResolvedValue({ list: [formal(99, { status: 1 }), ...ids(8).map((id) => formal(id))] })
  vi.mocked(getTemporaryStudent).mockResolvedValue(ids(5).map(temporary))
  const offered = await fetchMergedStudents()
  expect(offered.map(({ sourceType, id }) => sourceType[0]! + id)).toEqual([...ids(8).map((id) => `f${id}`), 't1', 't2'])
  vi.mocked(getTemporaryStudent).mockRejectedValue(new Error('offline'))
  expect(await fetchMergedStudents()).toHaveLength(8)
  // With no formal student to fall back on, the failure of the temporary list is passed on instead
  // of looking like an empty account.
  vi.mocked(getStudentByParentId).mockResolvedValue([])
  await expect(fetchMergedStudents()).rejects.toThrow('offline')

  vi.mocked(getTemporaryStudent).mockResolvedValue([])
  expect(await fetchMergedStudents()).toEqual([])
  vi.mocked(getStudentByParentId).mockRejectedValue(new Error('offline'))
  await expect(fetchMergedStudents()).rejects.toThrow('offline')
})

test('a purchase is for the student chosen earlier, else for the default one, else for the first', () => {
  // The first two share the id 1. The default flag arrives as the text '1' and has to be
  // normalised to count.
  const list = [mapTemporaryStudent(temporary(1)), mapFormalStudent(formal(1)), mapFormalStudent(formal(2, { isDefault: '1' }))]
  expect(resolveActiveStudent(list)).toBe(list[2])
  expect(resolveActiveStudent(list.slice(0, 2))).toBe(list[0])
  // A stored choice without a source type is taken as formal, so it matches the second entry and
  // not the temporary student with the same id. It also outranks the default student.
  store('COURSE_SELECTED_STUDENT', JSON.stringify({ id: 1 }))
  expect(resolveActiveStudent(list)).toBe(list[1])
  expect(resolveActiveStudent([])).toEqual({ id: 1, sourceType: 'formal' })
  store('COURSE_SELECTED_STUDENT', '{ no JSON')
  expect(getSelectedStudent()).toBeUndefined()
})

test('the my-course pages keep the chosen student as long as the server lists them', async () => {
  vi.mocked(getStudentByParentId).mockResolvedValue([formal(1), formal(2)])
  store('MY_COURSE_SELECTED_STUDENT', formal(2))
  expect(await initMyCourseStudentAfterLogin()).toEqual(formal(2))
  // Student 3 is not in the server's list, so the first listed one takes its place and is stored.
  // That stored choice is what the failed request below falls back on.
  store('MY_COURSE_SELECTED_STUDENT', formal(3))
  expect(await initMyCourseStudentAfterLogin()).toEqual(formal(1))
  expect(getMyCourseSelectedStudent()).toEqual(formal(1))
  vi.mocked(getStudentByParentId).mockRejectedValue(new Error('offline'))
  expect(await initMyCourseStudentAfterLogin()).toEqual(formal(1))
})

test('a student who was chosen while the list was loading stays chosen', async () => {
  vi.mocked(getStudentByParentId).mockResolvedValue([formal(1), formal(2)])
  // Not awaited yet: the call is paused at the server's answer while the next line stores a
  // choice. The test fails if the stored choice is read before the list has loaded.
  const result = initMyCourseStudentAfterLogin()
  store('MY_COURSE_SELECTED_STUDENT', formal(2))
  expect([await result, getMyCourseSelectedStudent()]).toEqual([formal(2), formal(2)])
})

test('students that load after the parent has signed out are ignored', async () => {
  vi.spyOn(session, 'token').mockReturnValue('first parent')
  // The token changes while the request is running. `fetchFormalStudents` compares it before and
  // after, and discards the answer if it differs.
  vi.mocked(getStudentByParentId).mockImplementation(async () => {
    vi.mocked(session.token).mockReturnValue('')
    return [formal(1)]
  })
  // Earlier tests have filled the cache, and clearing localStorage doesn't empty it.
  clearFormalStudentsCache()
  expect(await initMyCourseStudentAfterLogin()).toBeUndefined()
  expect(isFormalStudentsCacheLoaded()).toBe(false)
  expect(getMyCourseSelectedStudent()).toBeUndefined()
})

test('names and labels', () => {
  expect([{ nickname: '小明同学' }, { username: 'ming' }, {}].map(formatMyCourseStudentName)).toEqual(['小明同学', 'ming同学', '同学'])
  const labels = [mapFormalStudent(formal(1, { username: 'ming' })), mapFormalStudent(formal(1)), mapTemporaryStudent(temporary(1))]
  expect(labels.map(formatStudentAccountLabel)).toEqual(['学生1 (学生账号ming)', '学生1', '临时1 13900000000'])
  // All three belong to parent 7, but a temporary student can't be the default one.
  expect(labels.map((student) => canSetAsDefaultStudent(student, 7))).toEqual([true, true, false])
  expect(canSetAsDefaultStudent(labels[0]!, 8)).toBe(false)
})

// A recorded sex outranks the name, as the boy called 小红 shows. Case and surrounding spaces don't
// matter, and an empty `sex` leaves the decision to the name.
test.each([
  [{ sex: 2 }, true],
  [{ sex: '男', nickname: '小红' }, false],
  [{ gender: ' F ' }, true],
  [{ sex: '', nickname: '小红' }, true],
  [{ username: 'ming' }, false],
  [undefined, false],
])('%o is a girl: %s', (student, girl) => {
  expect(isFemaleStudent(student)).toBe(girl)
})

test('demo lessons load page by page', () => {
  // Three lessons at two per page make two pages, so page 2 holds the single one left over.
  const page = (studentId: number, pageNum: number) => getMockScheduleInfo({ studentId, statusList: [1, 2], pageNum, pageSize: 2 })
  expect(page(900001, 2)).toMatchObject({ total: 3, totalPage: 2, list: [{ status: 1 }] })
  expect(page(5, 1)).toMatchObject({ total: 0, totalPage: 1, list: [] })
})
