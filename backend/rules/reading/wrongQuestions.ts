import type { WrongQuestionArticle, WrongQuestionCategory, WrongQuestionQuery } from '@/api/aiReading'
import { articleById, textOf, type Article } from '../../content/articles'
import { addParentFields, type Parent } from '../../state'
import { optionsOf } from './articles'

/* The wrong-question book: a row for each article, with the wrong answers to its two sets of questions. */

export const READING = 1
export const SENTENCES = 2
export type Category = typeof READING | typeof SENTENCES

export const questionsOf = (article: Article, category: Category) =>
  category === READING ? article.readingQuestions : article.sentenceQuestions

/** The chosen option, counted from 1, by question id; 0 if none was chosen. */
export type Choices = Record<number, number>

interface Row {
  articleId: number
  /** The day of the last wrong answer. */
  day: string
  sets: Partial<Record<Category, { wrong: Choices; cleared: boolean }>>
}

interface WrongQuestions {
  /** Latest first. */
  wrongQuestions: Row[]
}

declare module '../../state' {
  interface Parent extends WrongQuestions {}
}

addParentFields<WrongQuestions>(() => ({ wrongQuestions: [] }))

const rowOf = (parent: Parent, { id }: Article) => parent.wrongQuestions.find(({ articleId }) => articleId === id)

/** Replaces the stored wrong answers of a set, and moves the article to the top. */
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
  /**
   * Returns the wrong answers to one of the article's two sets of questions. A cleared set is left out while the other set isn't
   * cleared: the app shows a button to clear each set that it gets.
   */
  function listedSet(categoryType: Category): WrongQuestionCategory[] {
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
    readingCategoryList: listedSet(READING),
    sentenceCategoryList: listedSet(SENTENCES),
  }
}

export const wrongQuestionsOf = (parent: Parent, { userId, bookId, status, startDate, endDate }: Partial<WrongQuestionQuery>) =>
  parent.wrongQuestions
    // For another user's id, the list is empty.
    .filter(() => Number(userId ?? parent.id) === parent.id)
    .filter(({ day }) => (!startDate || day >= startDate) && (!endDate || day <= endDate))
    .flatMap((row) => {
      const article = articleById(row.articleId)
      return article && (!bookId || article.unit.bookId === Number(bookId)) ? [rowRecord(row, article)] : []
    })
    .filter(({ clearStatus }) => (status !== 0 && status !== 1) || clearStatus === status)
