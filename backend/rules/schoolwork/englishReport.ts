import type { BookReviews, EnglishBookStats, StudyProcess, WordCounts } from '@/api/learningReport'
import { PHONICS_BOOK, type TutoredClass } from '../../content/classes'
import { wordsOf } from '../../content/schoolwork'
import { chance } from './chance'
import { itemsInPeriod, type Scope } from './period'
import { classesOf, type Pupil } from './pupils'

/*
 * The learning report of an English book. A lesson goes through its topic's words, and their example
 * sentences, in the first way of study; each later way follows two lessons behind. Last week's
 * words are reviewed. Classes that share a book go on in it together.
 */

type Matter = 'words' | 'sentences'

/** A word or a sentence, studied once in one way. */
interface Turn {
  day: string
  topic: string
  way: number
  kind: 'new' | 'familiar' | 'review'
}

const waysOf = ({ book }: TutoredClass) => (book === PHONICS_BOOK ? [0, 2] : [0, 1, 2, 3])

/** Every other word's example is learnt as a sentence; phonics has none. */
function itemsOf({ book }: TutoredClass, matter: Matter, topic: string) {
  const words = wordsOf(book)[topic] ?? []
  if (matter === 'words') return words
  return book === PHONICS_BOOK ? [] : words.filter((_, index) => index % 2 === 0)
}

function turnsOf(pupil: Pupil, tutored: TutoredClass, matter: Matter) {
  const lessons = pupil.lessons.filter((lesson) => lesson.isFinished && lesson.class.book.bookId === tutored.book.bookId)
  const met = new Set<string>()
  const turns: Turn[] = []
  lessons.forEach(({ day, order }, week) => {
    waysOf(tutored).forEach((way, lag) => {
      const topics = [lessons[week - lag * 2], lessons[week - lag * 2 - 1]].flatMap((lesson) => lesson?.topic ?? [])
      for (const topic of topics) {
        const isReview = met.has(`${way} ${topic}`)
        met.add(`${way} ${topic}`)
        for (const { id } of itemsOf(tutored, matter, topic)) {
          const isFamiliar = chance(order.item.studentName, id, way) < 0.35
          turns.push({ day, topic, way, kind: isReview ? 'review' : isFamiliar ? 'familiar' : 'new' })
        }
      }
    })
  })
  return turns
}

/** One for each book. */
const englishClassesOf = (pupil: Pupil) =>
  classesOf(pupil).filter(
    ({ book }, index, all) => book.clientType !== 0 && all.findIndex((other) => other.book.bookId === book.bookId) === index,
  )

export const bookStatsOf = (pupil: Pupil, matter: Matter): EnglishBookStats[] =>
  englishClassesOf(pupil).map((tutored) => {
    const { bookId, editionName, gradeName } = tutored.book
    const totalNumber = tutored.topics.flatMap((topic) => itemsOf(tutored, matter, topic)).length
    const firstTurns = turnsOf(pupil, tutored, matter).filter(({ kind }) => kind !== 'review')
    const studiedIn = (source: number) => ({ source, totalNumber, studyNumber: firstTurns.filter(({ way }) => way === source).length })
    return { bookId, status: 0, editionName, gradeName, wordBookVoList: waysOf(tutored).map(studiedIn) }
  })

export const bookReviewsOf = (pupil: Pupil, matter: Matter, bookIds: unknown): BookReviews[] =>
  englishClassesOf(pupil)
    .filter(({ book }) => Array.isArray(bookIds) && bookIds.includes(book.bookId))
    .map((tutored) => {
      const reviews = turnsOf(pupil, tutored, matter).filter(({ kind }) => kind === 'review')
      const unitStudentDetailsVoList = tutored.topics.map((unit) => ({ reviewNum: reviews.filter(({ topic }) => topic === unit).length }))
      return { bookId: tutored.book.bookId, unitStudentDetailsVoList }
    })

export function studyProcessOf({ pupil, tutored, period }: Scope): StudyProcess {
  const rowsOf = (turns: Turn[]): WordCounts[] =>
    waysOf(tutored).map((category) => {
      const count = (kind: Turn['kind']) => turns.filter((turn) => turn.way === category && turn.kind === kind).length
      return { category, strangeNum: count('new'), familiarizeNum: count('familiar'), reStudyNum: count('review') }
    })
  // The app opens on the first module, whatever the book; phonics is also shown under its own name.
  const modulesOf = (turns: Turn[]) => ({ a1: rowsOf(turns), ...(tutored.book === PHONICS_BOOK && { a2: rowsOf(turns) }) })
  const turns = turnsOf(pupil, tutored, 'words')
  return { todaySource: modulesOf(itemsInPeriod(period, turns)), totalSource: modulesOf(turns) }
}
