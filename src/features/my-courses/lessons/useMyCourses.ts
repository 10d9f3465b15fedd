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
import { usePagedList } from '@/shared/controls/usePagedList'
import { getScheduleStatusListByTab, type LessonTab } from './lesson'
import { getStudentClassHour, getStudentScheduleInfo } from './schedule'

const PAGE_SIZE = 10

/** The chosen student with their class hours and both lists of lessons. While one list loads, taps and scrolling ask for nothing. */
export function useMyCourses() {
  const page = usePage()
  const student = shallowRef<FormalStudent>()
  /** Unknown until the server has told them; empty where it lists none. */
  const hours = shallowRef<Partial<StudentClassHour>>()
  const activeTab = ref<LessonTab>('finished')
  const studentLoading = ref(false)
  /** Neither the server nor the phone could say who the student is. */
  const studentFailed = ref(false)
  let toldOfNoStudent = false
  /** Counts the loads of the whole page: an earlier one stops where it is. */
  let latest = 0

  function lessonsOf(tab: LessonTab) {
    const statusList = getScheduleStatusListByTab(tab)
    const list = usePagedList(
      ({ pageNum }) => getStudentScheduleInfo({ statusList, studentId: student.value!.id, pageNum, pageSize: PAGE_SIZE }),
      {
        isLast: (answer): boolean => !answer.list?.length || list.items.length >= list.total,
        log: '获取课程列表失败',
        toast: '获取课程列表失败',
      },
    )
    return list
  }

  const tabs = { finished: lessonsOf('finished'), upcoming: lessonsOf('upcoming') }
  const lessons = computed(() => tabs[activeTab.value])
  const listLoading = computed(() => Object.values(tabs).some(({ state }) => state === 'loading'))
  /** A list that is about to be asked for must not be called empty, or failed as before. */
  const isWaiting = computed(() => listLoading.value || (studentLoading.value && ['new', 'failed'].includes(lessons.value.state)))

  function takeStudent(next?: FormalStudent) {
    if (next?.id !== student.value?.id) {
      hours.value = undefined
      for (const list of Object.values(tabs)) list.clear()
    }
    student.value = next
  }

  function tellOfNoStudent() {
    hours.value = {}
    if (toldOfNoStudent) return
    toldOfNoStudent = true
    toast('暂无学生，请先添加上课学生')
    void page.back()
  }

  async function reloadCourseData({ id }: FormalStudent, isLatest: () => boolean) {
    const rows = await getStudentClassHour().catch((error) => console.error('获取课时统计失败', error))
    if (!isLatest()) return
    if (Array.isArray(rows)) hours.value = rows.find(({ studentId }) => studentId === id) ?? {}
    await tabs.finished.reload()
    if (isLatest()) await tabs.upcoming.reload()
  }

  async function loadCurrentStudent() {
    const mine = ++latest
    const isLatest = () => mine === latest && page.alive
    studentLoading.value = true
    const students = await fetchFormalStudents().catch((error) => console.error('获取学生信息失败', error))
    if (!isLatest()) return
    takeStudent(students ? resolveMyCourseStudent(students) : (getMyCourseSelectedStudent() ?? student.value))
    studentFailed.value = !students && !student.value
    if (students?.length) setMyCourseSelectedStudent(student.value)
    else if (students) tellOfNoStudent()
    if (student.value) await reloadCourseData(student.value, isLatest)
    if (isLatest()) studentLoading.value = false
  }

  const mayFetch = () => !!student.value && !listLoading.value

  function switchTab(tab: LessonTab) {
    if (tab === activeTab.value) return
    activeTab.value = tab
    // While the page is brought up to date, both lists are on their way.
    if (mayFetch() && !studentLoading.value && !lessons.value.items.length) void lessons.value.reload()
  }

  function more() {
    if (mayFetch()) void lessons.value.more()
  }

  /** Where nothing has come, the student and the class hours may have failed as well. */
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
