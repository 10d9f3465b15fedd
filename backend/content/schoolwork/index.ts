import { GRADE_LIST, nameIn } from '@/shared/courses/trialLesson'
import { CHINESE_BOOK, ENGLISH_BOOK, MATHS_BOOK, PHONICS_BOOK, POEMS_BOOK, type ClassBook, type TutoredClass } from '../classes'
import { chinese, poems } from './chinese'
import { phonicsWords, planOf, textbooks } from './english'
import { juniorMaths, olderChinese, olderMaths, youngerChinese, youngerMaths } from './grades'
import { maths } from './maths'
import type { BookPlan, Draft, Pattern, PointPlan } from './questions'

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
  const points = Object.entries(plan).flatMap(([chapterName, chapter], index) =>
    Object.entries(chapter).map(([name, point]) => ({ ...point, name, chapterName, chapterId: bookId * 100 + index + 1 })),
  )
  return [bookId, points.map((point, index) => ({ ...point, id: bookId * 100 + index + 1 }))]
}

/** Each book is for the grades from `from` to that of the next in its subject, and `plan` is what it teaches. */
const schoolBooks = [
  { ...MATHS_BOOK, bookId: 3102, from: 1, plan: youngerMaths },
  { ...MATHS_BOOK, from: 3, plan: maths },
  { ...MATHS_BOOK, bookId: 3103, from: 5, plan: olderMaths },
  { ...MATHS_BOOK, bookId: 3104, from: 7, plan: juniorMaths },
  { ...CHINESE_BOOK, bookId: 3202, from: 1, plan: youngerChinese },
  { ...CHINESE_BOOK, from: 3, plan: chinese },
  { ...CHINESE_BOOK, bookId: 3203, from: 5, plan: olderChinese },
  ...textbooks.map(({ id, editionName, from, words }) => ({ ...ENGLISH_BOOK, bookId: id, editionName, from, plan: planOf(words) })),
]

const pointsByBook = new Map([
  ...schoolBooks.map((book) => read(book, book.plan)),
  read(PHONICS_BOOK, planOf(phonicsWords)),
  read(POEMS_BOOK, poems),
])

export const pointsOf = ({ bookId }: ClassBook) => pointsByBook.get(bookId) ?? []

export const wordsOf = ({ bookId }: ClassBook) => textbooks.find(({ id }) => id === bookId)?.words ?? phonicsWords

const stageOf = (year: number) => (year < 7 ? '小学' : year < 10 ? '初中' : '高中')

/** The class as children of that grade have it: with a book of theirs and its topics. Phonics and poems are the same for all. */
export function inGrade(tutored: TutoredClass, gradeId: number): TutoredClass {
  const year = GRADE_LIST.findIndex(({ id }) => id === gradeId) + 1
  const found = schoolBooks.findLast(({ subjectName, from }) => subjectName === tutored.book.subjectName && from <= year)
  if (!found || [PHONICS_BOOK, POEMS_BOOK].includes(tutored.book)) return tutored
  const { bookId, editionName, plan } = found
  const subjectName = tutored.book.subjectName.replace('小学', stageOf(year))
  const book = { ...tutored.book, bookId, subjectName, editionName, gradeName: `${nameIn(GRADE_LIST, gradeId)}上册` }
  // A class of the third grade has a choice of its own.
  return { ...tutored, book, topics: bookId === tutored.book.bookId ? tutored.topics : Object.values(plan).flatMap(Object.keys) }
}

/** Its id is that of its point followed by the pattern's place, two digits of `n`, and one that numbers its parts. */
export function questionOf(point: KnowledgePoint, pattern: Pattern, n: number): Question {
  const place = point.patterns.indexOf(pattern) + 1
  // A pattern that takes no number makes only one question.
  const id = point.id * 10000 + place * 1000 + (pattern.length ? n : 0) * 10
  const { parts, ...draft } = pattern(n)
  return { ...draft, id, point, parts: parts?.map((part, index) => ({ ...part, id: id + index + 1, point, parts: undefined })) }
}
