import dayjs from 'dayjs'
import { computed, shallowRef } from 'vue'
import { findListStu, type ClassBook } from '@/api/learningReport'
import type { Lifetime } from '@/phone/lifetime'
import { toast } from '@/phone/screen'
import { useRecord, type RecordState } from '@/shared/controls/useRecord'
import { boundsOf, findReportBook, getReportClassId, isArtsBookFn, isEnglishBook, parseBookListResponse, type Entry } from './entry'
import type { EnglishReport } from './english/record'
import { loadEnglish, loadSubject, type DataOf, type SubjectReport } from './load'
import { findStudent, type Student } from './student'

/** Stops loading a report without a message: the HTTP client has shown one, or the report is no longer needed. */
class SilentFailure extends Error {}

/** The report on a book, for a month or a lesson. It is either an English or a subject report. */
interface LoadedReport {
  month: string
  english?: EnglishReport
  subject?: SubjectReport
}

interface ReportSelection {
  month: string
  /** Whether the parent has picked the month. Otherwise, it becomes the current month whenever the page is shown. */
  isMonthPicked?: boolean
  /** The `id` of the book that the parent has picked. */
  pickedId?: number
}

/** Determines the student, the book and the period of the report, and loads it. */
export function useReport(page: Lifetime, entry: Entry) {
  const { lesson } = entry
  const selection = shallowRef<ReportSelection>({ month: '' })
  /** Replaces the selection, even if nothing changes: this stops the loading of an earlier report. */
  const select = (changes: Partial<ReportSelection>) => (selection.value = { ...selection.value, ...changes })

  /** The student and their books. The books are loaded only once for each student. */
  const studentBooks = useRecord(
    async (): Promise<{ student: Student; books: ClassBook[] } | undefined> => {
      const student = await findStudent(entry.routeStudentId)
      if (!student) return
      if (studentBooks.data?.student.id === student.id) return { student, books: studentBooks.data.books }
      const { data } = await findListStu({ pageNum: 1, pageSize: 999, studentId: student.id })
      return { student, books: parseBookListResponse(data) }
    },
    { log: '获取学生课程书本失败' },
  )
  const bookList = computed(() => studentBooks.data?.books ?? [])
  const bookInfo = computed(() => findReportBook(bookList.value, entry, selection.value.pickedId))

  /** What has arrived of a report that could not be loaded completely. It stays on the screen until the whole report has loaded. */
  const partial = shallowRef<LoadedReport>()

  const report = useRecord(
    async () => {
      const [student, book, current] = [studentBooks.data?.student, bookInfo.value, selection.value]
      if (!student || !book) return
      const { month } = current
      const dataOf: DataOf = async (request) => {
        const reply = await request.catch(() => undefined)
        if (!reply || current !== selection.value || !page.alive) throw new SilentFailure()
        return reply.data
      }
      const period = lesson ? { createTime: lesson.date } : boundsOf(month)
      const query = { studentId: student.id, classId: getReportClassId(book, lesson), bookId: book.bookId, ...period }
      // If a new month has begun, the figures of the old one must not stay.
      const previous = partial.value?.month === month ? partial.value : undefined
      const loaded: LoadedReport = { month }
      try {
        if (isEnglishBook(book)) await loadEnglish((loaded.english = { ...previous?.english }), query, dataOf)
        else await loadSubject((loaded.subject = { ...previous?.subject }), query, dataOf, isArtsBookFn(book))
      } catch (error) {
        if (current === selection.value) partial.value = loaded
        throw error
      }
      return loaded
    },
    {
      onError(error) {
        if (error instanceof SilentFailure) return
        console.error('学情报告数据不完整', error)
        toast('学情报告数据不完整')
      },
    },
  )
  const shown = computed(() => report.data ?? partial.value)
  /** The month of the report on the screen or, if there is none, of the report that is being loaded. */
  const month = computed(() => shown.value?.month ?? selection.value.month)

  /** Loads the report on another book, month or student. */
  function restart() {
    partial.value = undefined
    return report.restart()
  }

  /** Called whenever the page is shown. Another student may have been chosen since: their report begins with the current month. */
  async function refresh() {
    const previousId = studentBooks.data?.student.id
    await studentBooks.reload()
    if (!page.alive || !studentBooks.data) return
    const isSameStudent = studentBooks.data.student.id === previousId
    const keepsMonth = isSameStudent && selection.value.isMonthPicked
    select(keepsMonth ? {} : { month: dayjs().format('YYYY-MM'), isMonthPicked: false })
    await (isSameStudent ? report.reload() : restart())
  }

  return {
    studentUserInfo: computed(() => studentBooks.data?.student),
    bookList,
    bookInfo,
    month,
    timeString: computed(() => lesson?.date ?? (month.value || '本月')),
    english: computed(() => shown.value?.english),
    subject: computed(() => shown.value?.subject),
    /** The state to show below the report, or in its place. `empty` means that there is no student or no book. */
    state: computed((): RecordState => (studentBooks.data ? report.state : studentBooks.state)),
    refresh,
    retry: () => (studentBooks.data ? report.reload() : refresh()),
    onConfirmDate(picked: string) {
      select({ month: picked, isMonthPicked: true })
      return restart()
    },
    onConfirmCourse(id: number) {
      select({ month: month.value, pickedId: id })
      return restart()
    },
  }
}
