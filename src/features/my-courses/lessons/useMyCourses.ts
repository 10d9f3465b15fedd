import { computed, reactive, ref, shallowRef } from 'vue'
import type { FormalStudent, StudentClassHour } from '@/api/student'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import {
  fetchFormalStudents,
  getMyCourseSelectedStudent,
  resolveMyCourseStudent,
  setMyCourseSelectedStudent,
} from '@/shared/account/students'
import { endsAtTotal, usePagedList } from '@/shared/controls/usePagedList'
import { getScheduleStatusListByTab, type LessonTab } from './lesson'
import { getStudentClassHour, getStudentScheduleInfo } from './schedule'

const PAGE_SIZE = 10

/**
 * Returns the chosen student, their class hours, and the lists of finished and upcoming lessons. While a list loads, tapping a tab or
 * scrolling sends no further request.
 */
export function useMyCourses() {
  const page = usePage()
  const student = shallowRef<FormalStudent>()
  /** Undefined until they are loaded, and {} if the server has none for the student. */
  const hours = shallowRef<Partial<StudentClassHour>>()
  const activeTab = ref<LessonTab>('finished')
  const studentLoading = ref(false)
  /** The students failed to load, and none is stored on the phone. */
  const studentFailed = ref(false)
  let isNoStudentReported = false
  /** Number of the latest load of the whole page. Earlier loads stop after their current request. */
  let latest = 0

  function useLessons(tab: LessonTab) {
    const statusList = getScheduleStatusListByTab(tab)
    return usePagedList(
      ({ pageNum }) => getStudentScheduleInfo({ statusList, studentId: student.value!.id, pageNum, pageSize: PAGE_SIZE }),
      {
        isLast: endsAtTotal,
        log: '获取课程列表失败',
        toast: '获取课程列表失败',
      },
    )
  }

  const tabs = { finished: useLessons('finished'), upcoming: useLessons('upcoming') }
  const lessons = computed(() => tabs[activeTab.value])
  const listLoading = computed(() => Object.values(tabs).some(({ state }) => state === 'loading'))
  /** Whether to show "loading". The lists are requested only after the students: the time before their requests counts, too. */
  const isWaiting = computed(() => listLoading.value || (studentLoading.value && ['new', 'failed'].includes(lessons.value.state)))

  function setStudent(next?: FormalStudent) {
    if (next?.id !== student.value?.id) {
      hours.value = undefined
      for (const list of Object.values(tabs)) list.clear()
    }
    student.value = next
  }

  /** Shows once that there is no student, and goes back. */
  function reportNoStudent() {
    hours.value = {}
    if (isNoStudentReported) return
    isNoStudentReported = true
    toast('暂无学生，请先添加上课学生')
    void page.back()
  }

  async function reloadCourseData({ id }: FormalStudent, isLatest: () => boolean) {
    const rows = await getStudentClassHour().catch((error) => console.error('获取课时统计失败', error))
    if (!isLatest()) return
    // The server may send only one of the two ids as text. Without a match, the parent would see that no class hours are left.
    if (Array.isArray(rows)) hours.value = rows.find(({ studentId }) => Number(studentId) === Number(id)) ?? {}
    await tabs.finished.reload()
    if (isLatest()) await tabs.upcoming.reload()
  }

  async function loadCurrentStudent() {
    const current = ++latest
    const isLatest = () => current === latest && page.alive
    studentLoading.value = true
    const students = await fetchFormalStudents().catch((error) => console.error('获取学生信息失败', error))
    if (!isLatest()) return
    setStudent(students ? resolveMyCourseStudent(students) : (getMyCourseSelectedStudent() ?? student.value))
    studentFailed.value = !students && !student.value
    if (students?.length) setMyCourseSelectedStudent(student.value)
    else if (students) reportNoStudent()
    if (student.value) await reloadCourseData(student.value, isLatest)
    if (isLatest()) studentLoading.value = false
  }

  const canFetch = () => !!student.value && !listLoading.value

  function switchTab(tab: LessonTab) {
    if (tab === activeTab.value) return
    activeTab.value = tab
    // While the whole page is loading, it loads both lists anyway.
    if (canFetch() && !studentLoading.value && !lessons.value.items.length) void lessons.value.reload()
  }

  function more() {
    if (canFetch()) void lessons.value.more()
  }

  /** If no lessons are shown, loads the whole page again: the student and the class hours may have failed, too. */
  const retry = () => (lessons.value.items.length ? more() : void loadCurrentStudent())

  return reactive({
    student,
    hours,
    activeTab,
    studentLoading,
    studentFailed,
    isWaiting,
    lessons,
    loadCurrentStudent,
    switchTab,
    more,
    retry,
  })
}
