import dayjs from 'dayjs'
import { computed, shallowRef } from 'vue'
import { findListStu, type ClassBook, type ReportQuery } from '@/api/learningReport'
import type { Lifetime } from '@/phone/lifetime'
import { toast } from '@/phone/screen'
import { boundsOf, currentBook, getReportClassId, isArtsBookFn, isEnglishBook, parseBookListResponse, type Entry } from './entry'
import { loadEnglish, loadSubject, type Load, type Report } from './load'
import { findStudent, type Student } from './student'

const NO_REPORT: Report = { reportChildData: {} }

/** Ends a load about which nothing is left to say: a newer one has begun, or the client has told of the failure. */
class Stopped extends Error {}

/** The student, book and period of the page, and their report. */
export function useReport(page: Lifetime, entry: Entry) {
  const { lesson } = entry
  const studentUserInfo = shallowRef<Student>()
  const shelf = shallowRef<{ studentId: number; books: ClassBook[] }>()
  const pickedId = shallowRef<number>()
  const month = shallowRef('')
  const report = shallowRef(NO_REPORT)
  /** False while a load runs. */
  const isLoad = shallowRef(false)
  /** Only the newest show and the newest load may write. */
  let shows = 0
  let latest = 0
  /** The query that `report` answers. */
  let answered = ''

  const bookList = computed(() => (shelf.value?.studentId === studentUserInfo.value?.id && shelf.value?.books) || [])
  const bookInfo = computed(() => currentBook(bookList.value, entry, pickedId.value))
  const timeString = computed(() => lesson?.date ?? (month.value || '本月'))

  async function loadBooks(studentId: number) {
    if (shelf.value?.studentId === studentId) return
    try {
      const { data } = await findListStu({ pageNum: 1, pageSize: 999, studentId })
      if (studentId === studentUserInfo.value?.id) shelf.value = { studentId, books: parseBookListResponse(data) }
    } catch (error) {
      console.error('获取学生课程书本失败', error)
    }
  }

  async function loadReport(studentId: number, book: ClassBook, isWanted: () => boolean) {
    const period = lesson ? { createTime: lesson.date } : boundsOf(month.value)
    const query: ReportQuery = { studentId, classId: getReportClassId(book, lesson), bookId: book.bookId, ...period }
    // Only the same report may keep its figures when the load fails.
    if (answered !== JSON.stringify(query)) report.value = NO_REPORT
    answered = JSON.stringify(query)

    const load: Load = {
      query,
      async answer(request) {
        const reply = await request.catch(() => undefined)
        if (!reply || !isWanted()) throw new Stopped()
        return reply.data
      },
      keep(part) {
        report.value = { ...report.value, ...part, reportChildData: { ...report.value.reportChildData, ...part.reportChildData } }
      },
    }
    try {
      await (isEnglishBook(book) ? loadEnglish(load) : loadSubject(load, isArtsBookFn(book)))
    } catch (error) {
      if (error instanceof Stopped) return
      console.error('学情报告数据不完整', error)
      toast('学情报告数据不完整')
    }
  }

  async function initData() {
    const mine = ++latest
    const isWanted = () => mine === latest && page.alive
    const student = studentUserInfo.value
    isLoad.value = false
    if (student) await loadBooks(student.id)
    if (student && bookInfo.value && isWanted()) await loadReport(student.id, bookInfo.value, isWanted)
    if (isWanted()) isLoad.value = true
  }

  /** On every show: settles the student anew and returns to the present month. */
  async function open() {
    const mine = ++shows
    const student = await findStudent(entry.routeStudentId)
    if (mine !== shows || !page.alive) return
    studentUserInfo.value = student
    if (student) month.value = dayjs().format('YYYY-MM')
    await initData()
  }

  return {
    studentUserInfo,
    bookList,
    bookInfo,
    month,
    timeString,
    report,
    isLoad,
    open,
    onConfirmDate(picked: string) {
      month.value = picked
      return initData()
    },
    onConfirmCourse(id: number) {
      pickedId.value = id
      return initData()
    },
  }
}
