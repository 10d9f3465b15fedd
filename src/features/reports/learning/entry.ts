import dayjs from 'dayjs'
import type { ClassBook, ClassBooks } from '@/api/learningReport'

/* What a report is about: which lesson or month, and which book. */

export type EntryQuery = Partial<
  Record<'studentId' | 'bookId' | 'classId' | 'scheduleDate' | 'scheduleStartTime' | 'scheduleEndTime' | 'teacherName', string>
>

export interface Lesson {
  classId: number | string
  date: string
  /** "09:30-10:30" */
  hours: string
  teacherName: string
}

export interface Entry {
  routeStudentId: number | null
  routeBookId: number | null
  /** Without one, the report covers a month. */
  lesson?: Lesson
}

export function readEntry(query: EntryQuery): Entry {
  const { classId, scheduleDate, scheduleStartTime = '', scheduleEndTime = '', teacherName = '' } = query
  const ids = { routeStudentId: Number(query.studentId) || null, routeBookId: Number(query.bookId) || null }
  if (!classId || !scheduleDate) return ids
  const hours = [scheduleStartTime, scheduleEndTime].map((time) => time.slice(0, 5)).join('-')
  return { ...ids, lesson: { classId: Number(classId) || classId, date: scheduleDate, hours, teacherName } }
}

/** The first and the last day of a month, "2024-02". */
export const boundsOf = (month: string) => ({ weekTime: `${month}-01`, endTime: `${month}-${dayjs(`${month}-01`).daysInMonth()}` })

export function parseBookListResponse(answer: ClassBooks | null | undefined): ClassBook[] {
  const lists = Array.isArray(answer) ? [answer] : [answer?.list, answer?.records]
  return lists.find((list) => Array.isArray(list))?.filter(Boolean) ?? []
}

/** The entry that the parent picked, else that of the lesson's class, else the address's book, else the first. */
export function currentBook(books: ClassBook[], { lesson, routeBookId }: Entry, pickedId?: number): ClassBook | undefined {
  const book =
    books.find(({ id }) => pickedId !== undefined && id === pickedId) ??
    books.find(({ id, classId }) => lesson && [id, classId].map(Number).some((own) => own === lesson.classId)) ??
    books.find(({ bookId }) => Number(bookId) === routeBookId) ??
    books[0]
  return book?.bookId ? book : undefined
}

export const getReportClassId = (book: ClassBook, lesson?: Lesson) => lesson?.classId ?? book.id ?? book.classId ?? null

export const isEnglishBook = ({ clientType }: ClassBook) => String(clientType) !== '0'
export const isArtsBookFn = (book: ClassBook) => !isEnglishBook(book) && Number(book.category) === 1

export const editionOf = (book: ClassBook) => [book.editionName, book.gradeName].join('')
export const titleOf = (book: ClassBook) => [book.subjectName, editionOf(book)].join('')

/** Sets the classes of one book apart: the server names none of them. */
export function classNumberOf(book: ClassBook, books: ClassBook[]) {
  const sameBook = books.filter((other) => titleOf(other) === titleOf(book))
  return sameBook.length > 1 ? `班级${sameBook.indexOf(book) + 1}` : ''
}
