import type { WrongQuestionArticle, WrongQuestionCategory, WrongQuestionQuery } from '@/api/aiReading'
import { articleById, textOf, type Article } from '../../content/articles'
import { addParentFields, type Parent } from '../../state'
import { optionsOf } from './articles'

/* The wrong-question book: a row for each article, with the wrong answers of its two sets of questions. */

export const READING = 1
export const SENTENCES = 2
export type Category = typeof READING | typeof SENTENCES

export const questionsOf = (article: Article, category: Category) =>
  category === READING ? article.readingQuestions : article.sentenceQuestions

/** The chosen option by question id; 0 where none was chosen. */
export type Choices = Record<number, number>

interface Row {
  articleId: number
  /** When an answer was wrong last. */
  day: string
  sets: Partial<Record<Category, { wrong: Choices; cleared: boolean }>>
}

interface WrongQuestions {
  /** The latest first. */
  wrongQuestions: Row[]
}

declare module '../../state' {
  interface Parent extends WrongQuestions {}
}

addParentFields<WrongQuestions>(() => ({ wrongQuestions: [] }))

const rowOf = (parent: Parent, { id }: Article) => parent.wrongQuestions.find(({ articleId }) => articleId === id)

/** They take the place of the set's earlier ones, and the article comes to the top. */
export function noteWrongAnswers(parent: Parent, article: Article, category: Category, wrong: Choices, day: string) {
  const earlier = rowOf(parent, article)
  const row = { articleId: article.id, day, sets: { ...earlier?.sets, [category]: { wrong, cleared: false } } }
  parent.wrongQuestions = [row, ...parent.wrongQuestions.filter((other) => other !== earlier)]
}

export function clearWrongAnswers(parent: Parent, article: Article, category: Category) {
  const set = rowOf(parent, article)?.sets[category]
  if (set) set.cleared = true
}

function rowRecord({ sets }: Row, article: Article): WrongQuestionArticle {
  const cleared = Object.values(sets).every((set) => set.cleared)
  /** The app offers to clear whatever is listed: a cleared set waits for the other one before it shows again. */
  function listed(categoryType: Category): WrongQuestionCategory[] {
    const set = sets[categoryType]
    if (!set || set.cleared !== cleared) return []
    const questionList = questionsOf(article, categoryType)
      .filter(({ id }) => id in set.wrong)
      .map((question) => ({
        questionTitle: question.title,
        optionList: optionsOf(question),
        userOrder: set.wrong[question.id]!,
        isCorrect: 0,
        parse: question.explanation,
      }))
    return [{ categoryType, questionList }]
  }
  return {
    id: article.id,
    englishTitle: article.englishTitle,
    englishContent: textOf(article),
    clearStatus: Number(cleared),
    readingCategoryList: listed(READING),
    sentenceCategoryList: listed(SENTENCES),
  }
}

export const wrongQuestionsOf = (parent: Parent, { userId, bookId, status, startDate, endDate }: Partial<WrongQuestionQuery>) =>
  parent.wrongQuestions
    .filter(() => Number(userId ?? parent.id) === parent.id)
    .filter(({ day }) => (!startDate || day >= startDate) && (!endDate || day <= endDate))
    .flatMap((row) => {
      const article = articleById(row.articleId)
      return article && (!bookId || article.unit.bookId === Number(bookId)) ? [rowRecord(row, article)] : []
    })
    .filter(({ clearStatus }) => (status !== 0 && status !== 1) || clearStatus === status)
