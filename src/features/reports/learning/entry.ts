import dayjs from 'dayjs'
import type { ClassBook, ClassBooks } from '@/api/learningReport'

/* Finds out from the page's address and the student's books what the report is about: a lesson or a month, and a book. */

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
  /** If undefined, the report covers a month. */
  lesson?: Lesson
}

export function readEntry(query: EntryQuery): Entry {
  const { classId, scheduleDate, scheduleStartTime = '', scheduleEndTime = '', teacherName = '' } = query
  const ids = { routeStudentId: Number(query.studentId) || null, routeBookId: Number(query.bookId) || null }
  if (!classId || !scheduleDate) return ids
  const hours = [scheduleStartTime, scheduleEndTime].map((time) => time.slice(0, 5)).join('-')
  return { ...ids, lesson: { classId: Number(classId) || classId, date: scheduleDate, hours, teacherName } }
}

/** Returns the first and the last day of a month, such as "2024-02". */
export const boundsOf = (month: string) => ({ weekTime: `${month}-01`, endTime: `${month}-${dayjs(`${month}-01`).daysInMonth()}` })

export function parseBookListResponse(answer: ClassBooks | null | undefined): ClassBook[] {
  const lists = Array.isArray(answer) ? [answer] : [answer?.list, answer?.records]
  return lists.find((list) => Array.isArray(list))?.filter(Boolean) ?? []
}

/** Returns the book that the parent has picked, or else the book of the lesson's class, the book in the address, or the first one. */
export function findReportBook(books: ClassBook[], { lesson, routeBookId }: Entry, pickedId?: number): ClassBook | undefined {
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

/** Returns "班级1", "班级2" and so on if several classes use the same book, or else an empty text. The server has no names for classes. */
export function classNumberOf(book: ClassBook, books: ClassBook[]) {
  const sameBook = books.filter((other) => titleOf(other) === titleOf(book))
  return sameBook.length > 1 ? `班级${sameBook.indexOf(book) + 1}` : ''
}
