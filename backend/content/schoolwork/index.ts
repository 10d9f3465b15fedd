import { GRADE_LIST } from '@/shared/courses/trialLesson'
import { CHINESE_BOOK, ENGLISH_BOOK, MATHS_BOOK, PHONICS_BOOK, type ClassBook, type TutoredClass } from '../classes'
import { chinese } from './chinese'
import { phonicsWords, planOf, textbooks } from './english'
import { maths } from './maths'
import * as older from './older'
import type { BookPlan, Draft, Pattern, PointPlan } from './questions'
import * as younger from './younger'

/* What the books of the classes teach. Ids come from places: new points go to the end of a book, new patterns to the end of a point. */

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

function read({ bookId }: ClassBook, plan: BookPlan): [number, KnowledgePoint[]] {
  const points = Object.entries(plan).flatMap(([chapterName, chapter], place) =>
    Object.entries(chapter).map(([name, point]) => ({ ...point, name, chapterName, chapterId: bookId * 100 + place + 1 })),
  )
  return [bookId, points.map((point, place) => ({ ...point, id: bookId * 100 + place + 1 }))]
}

/** Each book is for the grades from `from` to that of the next in its subject, and `plan` is what it teaches. */
const schoolBooks = [
  { ...MATHS_BOOK, bookId: 3102, from: 1, plan: younger.maths },
  { ...MATHS_BOOK, from: 3, plan: maths },
  { ...MATHS_BOOK, bookId: 3103, from: 5, plan: older.maths },
  { ...MATHS_BOOK, bookId: 3104, from: 7, plan: older.juniorMaths },
  { ...CHINESE_BOOK, bookId: 3202, from: 1, plan: younger.chinese },
  { ...CHINESE_BOOK, from: 3, plan: chinese },
  { ...CHINESE_BOOK, bookId: 3203, from: 5, plan: older.chinese },
  ...textbooks.map(({ id, editionName, from, words }) => ({ ...ENGLISH_BOOK, bookId: id, editionName, from, plan: planOf(words) })),
]

const pointsByBook = new Map([...schoolBooks.map((book) => read(book, book.plan)), read(PHONICS_BOOK, planOf(phonicsWords))])

export const pointsOf = ({ bookId }: ClassBook) => pointsByBook.get(bookId) ?? []

export const wordsOf = ({ bookId }: ClassBook) => textbooks.find(({ id }) => id === bookId)?.words ?? phonicsWords

/** The class as children of that grade have it: with a book of theirs and its topics. Phonics is the same for all. */
export function inGrade(tutored: TutoredClass, gradeId: number): TutoredClass {
  const place = GRADE_LIST.findIndex(({ id }) => id === gradeId)
  const found = schoolBooks.findLast(({ subjectName, from }) => subjectName === tutored.book.subjectName && from <= place + 1)
  if (!found || tutored.book === PHONICS_BOOK) return tutored
  const { bookId, editionName, plan } = found
  const book = { ...tutored.book, bookId, editionName, gradeName: `${GRADE_LIST[place]!.name}上册` }
  // A class of the third grade has a choice of its own.
  if (bookId === tutored.book.bookId) return { ...tutored, book }
  const topics = Object.values(plan).flatMap(Object.keys)
  return { ...tutored, book, topics: topics.filter((topic) => tutored.matter?.test(topic) ?? true) }
}

/** Its id is that of its point followed by the pattern's place, two digits of `n`, and one that numbers its parts. */
export function questionOf(point: KnowledgePoint, pattern: Pattern, n: number): Question {
  const place = point.patterns.indexOf(pattern) + 1
  // A pattern that takes no number makes only one question.
  const id = point.id * 10000 + place * 1000 + (pattern.length ? n : 0) * 10
  const { parts, ...draft } = pattern(n)
  return { ...draft, id, point, parts: parts?.map((part, index) => ({ ...part, id: id + index + 1, point, parts: undefined })) }
}
