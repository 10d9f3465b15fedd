import type { BookReviews, EnglishBookStats, StudyProcess, WordCounts, WordModule } from '@/api/learningReport'
import { required, sum, wholePercent } from '../figures'

/* Converts the server's counts of words and sentences into the figures of the English report. */

export const WORDS = '单词速记王'
export const SENTENCES = '同步句子'
export type ActionsName = typeof WORDS | typeof SENTENCES

/** The categories are four ways to study words or sentences. Phonics books have only two of them. */
const CATEGORIES = [0, 1, 2, 3]
const PHONICS_CATEGORIES = [0, 2]
export const categoryObj = ['记忆', '词听', '听写', '默写']
export const naturalCategoryObj = ['见词能读', '', '听音能写']
export const sentenceCategoryObj = ['听音组句', '听力理解', '连词成句', '句子默写']

export const isPhonicsBook = (bookId: number) => [2070, 2071].includes(Number(bookId))

interface CategoryProgress {
  category: number
  studyNum: number
  /** Studied part of the book in percent, rounded down. */
  progessNum: number
}

export type BookProgress = EnglishBookStats & { classData: CategoryProgress[] }

export interface EnglishSummary {
  wordReviewNum: number
  /** Numbers of words or sentences studied in each category. Undefined if the book doesn't have the category. */
  memory?: number
  listening?: number
  listeningWrite?: number
  write?: number
}

/**
 * The figures of all the student's books, for words and for sentences, as far as they have loaded. The keys of `tableData` and
 * `sentenceTableData` are book ids.
 */
export interface EnglishReport {
  classData?: BookProgress[]
  tableData?: Record<number, EnglishSummary>
  sentenceData?: BookProgress[]
  sentenceTableData?: Record<number, EnglishSummary>
  studyProcessData?: StudyProcess
}

export const activeBooks = (books: EnglishBookStats[]) => required(books, 'the books').filter(({ status }) => String(status) === '0')

export const getTotalNum = (book?: EnglishBookStats) => book?.wordBookVoList?.[0]?.totalNumber ?? 0

/** Adds the progress in each category to a book. */
export function withProgress(book: EnglishBookStats): BookProgress {
  const counts = book.wordBookVoList
  if (!counts?.length) return { ...book, classData: [] }
  const classData = (isPhonicsBook(book.bookId) ? PHONICS_CATEGORIES : CATEGORIES).map((category) => {
    const studyNum = counts.find(({ source }) => Number(source) === category)?.studyNumber ?? 0
    return { category, studyNum, progessNum: wholePercent(studyNum, getTotalNum(book)) }
  })
  return { ...book, classData }
}

function summaryOf({ bookId, classData }: BookProgress, reviews: BookReviews[]): EnglishSummary {
  const units = reviews.filter((book) => Number(book.bookId) === Number(bookId)).flatMap((book) => book.unitStudentDetailsVoList ?? [])
  const [memory, listening, listeningWrite, write] = CATEGORIES.map(
    (wanted) => classData.find(({ category }) => category === wanted)?.studyNum,
  )
  return { wordReviewNum: sum(units.map(({ reviewNum }) => reviewNum ?? 0)), memory, listening, listeningWrite, write }
}

export const summariesOf = (books: BookProgress[], reviews: BookReviews[]) =>
  Object.fromEntries(books.map((book) => [book.bookId, summaryOf(book, required(reviews, 'the reviews'))]))

/** The modules of word study with the names of their categories. An empty name means that the module doesn't have this category. */
export const classification: { name: string; tag: WordModule; names: string[] }[] = [
  { name: WORDS, tag: 'a1', names: categoryObj },
  { name: '自然拼读', tag: 'a2', names: naturalCategoryObj },
  { name: '自然拼读快速版', tag: 'a3', names: ['听读', '', '听写'] },
  { name: '单词库', tag: 'a4', names: ['记忆'] },
]

/** Returns the numbers of new, familiar and reviewed words for each category of a module: in the period, and of all time. */
export function wordTables(process: StudyProcess, tag: WordModule) {
  const { name, names } = classification.find((module) => module.tag === tag)!
  function countsOf(entries: (WordCounts | null)[] | undefined, category: number) {
    const entry = entries?.filter((one) => String(one?.category) === String(category)).at(-1)
    return [entry?.strangeNum ?? 0, entry?.familiarizeNum ?? 0, entry?.reStudyNum ?? 0]
  }
  return CATEGORIES.filter((category) => names[category]).map((category) => ({
    title: `${name}-${names[category]}`,
    period: countsOf(process.todaySource?.[tag], category),
    total: countsOf(process.totalSource?.[tag], category),
  }))
}
