import type { BookReviews, EnglishBookStats, StudyProcess, WordCounts } from '@/api/learningReport'
import { PHONICS_BOOK, type CourseClass } from '../../content/classes'
import { wordsOf } from '../../content/schoolwork'
import { seededRandom } from './seededRandom'
import { itemsInPeriod, type Scope } from './period'
import { classesOf, type Pupil } from './pupils'

/*
 * The learning report of an English book, from simulated studies. Words and sentences are studied in up to four ways, such as by
 * listening or by writing. For example, lesson 10 studies topic 10 and reviews topic 9 in the first way, studies topic 8 and reviews
 * topic 7 in the second way, and so on. The lessons of all classes that use the book are counted together.
 */

type ItemType = 'words' | 'sentences'

/** One word or sentence that was studied in one way. */
interface Study {
  day: string
  topic: string
  way: number
  kind: 'new' | 'familiar' | 'review'
}

const waysOf = ({ book }: CourseClass) => (book === PHONICS_BOOK ? [0, 2] : [0, 1, 2, 3])

/** Returns the words of a topic, or the words that have an example sentence: every other one, and none in phonics. */
function itemsOf({ book }: CourseClass, itemType: ItemType, topic: string) {
  const words = wordsOf(book)[topic] ?? []
  if (itemType === 'words') return words
  return book === PHONICS_BOOK ? [] : words.filter((_, index) => index % 2 === 0)
}

function studiesOf(pupil: Pupil, courseClass: CourseClass, itemType: ItemType) {
  const lessons = pupil.lessons.filter((lesson) => lesson.isFinished && lesson.class.book.bookId === courseClass.book.bookId)
  const studied = new Set<string>()
  const studies: Study[] = []
  lessons.forEach(({ day, order }, week) => {
    waysOf(courseClass).forEach((way, wayIndex) => {
      const topics = [lessons[week - wayIndex * 2], lessons[week - wayIndex * 2 - 1]].flatMap((lesson) => lesson?.topic ?? [])
      for (const topic of topics) {
        const isReview = studied.has(`${way} ${topic}`)
        studied.add(`${way} ${topic}`)
        for (const { id } of itemsOf(courseClass, itemType, topic)) {
          const isFamiliar = seededRandom(order.item.studentName, id, way) < 0.35
          studies.push({ day, topic, way, kind: isReview ? 'review' : isFamiliar ? 'familiar' : 'new' })
        }
      }
    })
  })
  return studies
}

/** Returns the first class for each of the child's English books. */
const englishClassesOf = (pupil: Pupil) =>
  classesOf(pupil).filter(
    ({ book }, index, all) => book.clientType !== 0 && all.findIndex((other) => other.book.bookId === book.bookId) === index,
  )

export const bookStatsOf = (pupil: Pupil, itemType: ItemType): EnglishBookStats[] =>
  englishClassesOf(pupil).map((courseClass) => {
    const { bookId, editionName, gradeName } = courseClass.book
    const totalNumber = courseClass.topics.flatMap((topic) => itemsOf(courseClass, itemType, topic)).length
    const firstStudies = studiesOf(pupil, courseClass, itemType).filter(({ kind }) => kind !== 'review')
    const studiedIn = (source: number) => ({ source, totalNumber, studyNumber: firstStudies.filter(({ way }) => way === source).length })
    return { bookId, status: 0, editionName, gradeName, wordBookVoList: waysOf(courseClass).map(studiedIn) }
  })

export const bookReviewsOf = (pupil: Pupil, itemType: ItemType, bookIds: unknown): BookReviews[] =>
  englishClassesOf(pupil)
    .filter(({ book }) => Array.isArray(bookIds) && bookIds.includes(book.bookId))
    .map((courseClass) => {
      const reviews = studiesOf(pupil, courseClass, itemType).filter(({ kind }) => kind === 'review')
      const unitStudentDetailsVoList = courseClass.topics.map((unit) => ({
        reviewNum: reviews.filter(({ topic }) => topic === unit).length,
      }))
      return { bookId: courseClass.book.bookId, unitStudentDetailsVoList }
    })

export function studyProcessOf({ pupil, courseClass, period }: Scope): StudyProcess {
  const rowsOf = (studies: Study[]): WordCounts[] =>
    waysOf(courseClass).map((category) => {
      const count = (kind: Study['kind']) => studies.filter((study) => study.way === category && study.kind === kind).length
      return { category, strangeNum: count('new'), familiarizeNum: count('familiar'), reStudyNum: count('review') }
    })
  // "a1" is the tab for words, which the app opens first, and "a2" the tab for phonics. A phonics book has the same rows in both.
  const modulesOf = (studies: Study[]) => ({ a1: rowsOf(studies), ...(courseClass.book === PHONICS_BOOK && { a2: rowsOf(studies) }) })
  const studies = studiesOf(pupil, courseClass, 'words')
  return { todaySource: modulesOf(itemsInPeriod(period, studies)), totalSource: modulesOf(studies) }
}
