import { GRADE_LIST, nameIn } from '@/shared/courses/trialLesson'
import { CHINESE_BOOK, ENGLISH_BOOK, MATHS_BOOK, PHONICS_BOOK, POEMS_BOOK, type ClassBook, type CourseClass } from '../classes'
import { chinese, poems } from './chinese'
import { phonicsWords, planOf, textbooks } from './english'
import { juniorMaths, olderChinese, olderMaths, youngerChinese, youngerMaths } from './grades'
import { maths } from './maths'
import type { BookPlan, Draft, Pattern, PointPlan } from './questions'

/*
 * The points of knowledge that the classes' books teach, and questions about them. Ids follow from positions, and saved wrong-question
 * books refer to them: add new points only at the end of a book, and new patterns only at the end of a point.
 */

export interface KnowledgePoint extends PointPlan {
  id: number
  /** The topic of the lesson that teaches it. */
  name: string
  chapterId: number
  chapterName: string
}

export interface Question extends Draft {
  id: number
  point: KnowledgePoint
  parts?: Question[]
}

/** Returns the book's id and its points, which get their ids here. */
function numberPoints({ bookId }: ClassBook, plan: BookPlan): [number, KnowledgePoint[]] {
  const points = Object.entries(plan).flatMap(([chapterName, chapter], index) =>
    Object.entries(chapter).map(([name, point]) => ({ ...point, name, chapterName, chapterId: bookId * 100 + index + 1 })),
  )
  return [bookId, points.map((point, index) => ({ ...point, id: bookId * 100 + index + 1 }))]
}

/** The books of each subject, from the lowest grade to the highest. A book is used from its `firstGrade` until the next book begins. */
const schoolBooks = [
  { ...MATHS_BOOK, bookId: 3102, firstGrade: 1, plan: youngerMaths },
  { ...MATHS_BOOK, firstGrade: 3, plan: maths },
  { ...MATHS_BOOK, bookId: 3103, firstGrade: 5, plan: olderMaths },
  { ...MATHS_BOOK, bookId: 3104, firstGrade: 7, plan: juniorMaths },
  { ...CHINESE_BOOK, bookId: 3202, firstGrade: 1, plan: youngerChinese },
  { ...CHINESE_BOOK, firstGrade: 3, plan: chinese },
  { ...CHINESE_BOOK, bookId: 3203, firstGrade: 5, plan: olderChinese },
  ...textbooks.map(({ words, ...textbook }) => ({ ...ENGLISH_BOOK, ...textbook, plan: planOf(words) })),
]

const pointsByBook = new Map([
  ...schoolBooks.map((book) => numberPoints(book, book.plan)),
  numberPoints(PHONICS_BOOK, planOf(phonicsWords)),
  numberPoints(POEMS_BOOK, poems),
])

export const pointsOf = ({ bookId }: ClassBook) => pointsByBook.get(bookId) ?? []

export const wordsOf = ({ bookId }: ClassBook) => textbooks.find((textbook) => textbook.bookId === bookId)?.words ?? phonicsWords

/** The prefix of a subject's name: primary, junior high or senior high school. */
const stageOf = (year: number) => (year < 7 ? '小学' : year < 10 ? '初中' : '高中')

/** Returns the class with the book and the topics for a grade. Phonics and poems are the same in all grades. */
export function classInGrade(courseClass: CourseClass, gradeId: number): CourseClass {
  const year = GRADE_LIST.findIndex(({ id }) => id === gradeId) + 1
  const found = schoolBooks.findLast(({ subjectName, firstGrade }) => subjectName === courseClass.book.subjectName && firstGrade <= year)
  if (!found || [PHONICS_BOOK, POEMS_BOOK].includes(courseClass.book)) return courseClass
  const { bookId, editionName, plan } = found
  const subjectName = courseClass.book.subjectName.replace('小学', stageOf(year))
  const book = { ...courseClass.book, bookId, subjectName, editionName, gradeName: `${nameIn(GRADE_LIST, gradeId)}上册` }
  // `courseClass.topics` is a selection from the usual book of the class. If the grade has another book, the class teaches all its topics.
  const topics = bookId === courseClass.book.bookId ? courseClass.topics : Object.values(plan).flatMap(Object.keys)
  return { ...courseClass, book, topics }
}

/** Returns a question. Its id is the id of the point, then one digit for the pattern, two for `n` and one for the part of the question. */
export function questionOf(point: KnowledgePoint, pattern: Pattern, n: number): Question {
  const position = point.patterns.indexOf(pattern) + 1
  // A pattern without a parameter returns the same question for every `n`, so the id must be the same, too.
  const id = point.id * 10000 + position * 1000 + (pattern.length ? n : 0) * 10
  const { parts, ...draft } = pattern(n)
  return { ...draft, id, point, parts: parts?.map((part, index) => ({ ...part, id: id + index + 1, point, parts: undefined })) }
}
