import { CHINESE_BOOK, ENGLISH_BOOK, MATHS_BOOK, PHONICS_BOOK, type ClassBook } from '../classes'
import { chinese } from './chinese'
import { englishWords, phonicsWords, planOf } from './english'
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
  const points = Object.entries(plan).flatMap(([chapterName, chapter], place) =>
    Object.entries(chapter).map(([name, point]) => ({ ...point, name, chapterName, chapterId: bookId * 100 + place + 1 })),
  )
  return [bookId, points.map((point, place) => ({ ...point, id: bookId * 100 + place + 1 }))]
}

const pointsByBook = new Map([
  read(MATHS_BOOK, maths),
  read(CHINESE_BOOK, chinese),
  read(ENGLISH_BOOK, planOf(englishWords)),
  read(PHONICS_BOOK, planOf(phonicsWords)),
])

export const pointsOf = ({ bookId }: ClassBook) => pointsByBook.get(bookId) ?? []

export const wordsOf = (book: ClassBook) => (book === PHONICS_BOOK ? phonicsWords : englishWords)

/** Its id is that of its point followed by the pattern's place, two digits of `n`, and one that numbers its parts. */
export function questionOf(point: KnowledgePoint, pattern: Pattern, n: number): Question {
  const place = point.patterns.indexOf(pattern) + 1
  // A pattern that takes no number makes only one question.
  const id = point.id * 10000 + place * 1000 + (pattern.length ? n : 0) * 10
  const { parts, ...draft } = pattern(n)
  return { ...draft, id, point, parts: parts?.map((part, index) => ({ ...part, id: id + index + 1, point, parts: undefined })) }
}
