import dayjs from 'dayjs'
import { computed, shallowRef } from 'vue'
import { findListStu, type ClassBook } from '@/api/learningReport'
import type { Lifetime } from '@/phone/lifetime'
import { toast } from '@/phone/screen'
import { useRecord, type RecordState } from '@/shared/controls/useRecord'
import { boundsOf, currentBook, getReportClassId, isArtsBookFn, isEnglishBook, parseBookListResponse, type Entry } from './entry'
import { loadEnglish, loadSubject, type Answer } from './load'
import { findStudent, type Student } from './student'

/** A request that failed, of which the client has told, or that nobody waits for any more. */
class Stopped extends Error {}

/** What the report is about, next to the child. */
interface Topic {
  month: string
  /** The parent picked the month. It stays when the page shows again; any other makes way for the present one. */
  isMonthPicked?: boolean
  /** The entry of the book list that the parent picked. */
  pickedId?: number
}

/** The student, book and period of the page, and their report. */
export function useReport(page: Lifetime, entry: Entry) {
  const { lesson } = entry
  const topic = shallowRef<Topic>({ month: '' })
  /** Ends the requests that were made before, also when nothing changes. */
  const turnTo = (changes: Partial<Topic>) => (topic.value = { ...topic.value, ...changes })

  /** The student, and the books of the courses, which are asked for once. */
  const shelf = useRecord(
    async (): Promise<{ student: Student; books: ClassBook[] } | undefined> => {
      const student = await findStudent(entry.routeStudentId)
      if (!student) return
      if (shelf.data?.student.id === student.id) return { student, books: shelf.data.books }
      const { data } = await findListStu({ pageNum: 1, pageSize: 999, studentId: student.id })
      return { student, books: parseBookListResponse(data) }
    },
    { log: '获取学生课程书本失败' },
  )
  const bookList = computed(() => shelf.data?.books ?? [])
  const bookInfo = computed(() => currentBook(bookList.value, entry, topic.value.pickedId))

  const report = useRecord(
    async () => {
      const [student, book, asked] = [shelf.data?.student, bookInfo.value, topic.value]
      if (!student || !book) return
      const { month } = asked
      const answer: Answer = async (request) => {
        const reply = await request.catch(() => undefined)
        if (!reply || asked !== topic.value || !page.alive) throw new Stopped()
        return reply.data
      }
      const period = lesson ? { createTime: lesson.date } : boundsOf(month)
      const query = { studentId: student.id, classId: getReportClassId(book, lesson), bookId: book.bookId, ...period }
      if (isEnglishBook(book)) return { month, english: await loadEnglish(query, answer) }
      return { month, subject: await loadSubject(query, answer, isArtsBookFn(book)) }
    },
    {
      onError(error) {
        if (error instanceof Stopped) return
        console.error('学情报告数据不完整', error)
        toast('学情报告数据不完整')
      },
    },
  )
  /** Of the report that is shown, else of the one that is asked for. */
  const month = computed(() => report.data?.month ?? topic.value.month)

  /** On every show: settles the student anew and brings the report up to date. Another child's begins with the present month. */
  async function open() {
    const before = shelf.data?.student.id
    await shelf.reload()
    if (!page.alive || !shelf.data) return
    const isSameChild = shelf.data.student.id === before
    const keepsMonth = isSameChild && topic.value.isMonthPicked
    turnTo(keepsMonth ? {} : { month: dayjs().format('YYYY-MM'), isMonthPicked: false })
    await (isSameChild ? report.reload() : report.restart())
  }

  return {
    studentUserInfo: computed(() => shelf.data?.student),
    bookList,
    bookInfo,
    month,
    timeString: computed(() => lesson?.date ?? (month.value || '本月')),
    report,
    /** How it stands while no report is shown; `empty` without a student or a book. */
    state: computed((): RecordState => (shelf.data ? report.state : shelf.state)),
    open,
    retry: () => (shelf.data ? report.reload() : open()),
    onConfirmDate(picked: string) {
      turnTo({ month: picked, isMonthPicked: true })
      return report.restart()
    },
    onConfirmCourse(id: number) {
      turnTo({ month: month.value, pickedId: id })
      return report.restart()
    },
  }
}
