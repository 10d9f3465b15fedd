import { articles, sentencesOf, type Article } from '../../content/articles'
import type { Parent } from '../../state'
import { daysAgo } from '../ledger'
import { finishFollowReading, finishQuiz } from './exercises'
import { questionsOf, READING, SENTENCES, type Category } from './wrongQuestions'

/** How many days ago the articles of each textbook were read, beginning with its first article. */
const FINISHED_BOOK = [20, 13]
const CURRENT_BOOK = [6, 3, 2]

/** Adds read articles, each with a mistake or two. In every other article the mistakes are cleared. One article is translated. */
export function demoReading(parent: Parent) {
  const [current, finished] = parent.shelf.map((bookId) => articles.filter(({ unit }) => unit.bookId === bookId))
  FINISHED_BOOK.forEach((ago, index) => read(parent, finished?.[index], index, daysAgo(ago)))
  CURRENT_BOOK.forEach((ago, index) => read(parent, current?.[index], index, daysAgo(ago)))
  for (const { id, chinese } of current?.[0] ? sentencesOf(current[0]) : []) parent.translations[id] = { isFinish: 1, content: chinese }
}

function read(parent: Parent, article: Article | undefined, articleIndex: number, day: string) {
  if (!article) return
  const takeQuiz = (category: Category, missed: number[], clears = false) => {
    const choices = questionsOf(article, category).map(({ id, answer, options }, index) => [
      id,
      missed.includes(index) ? (answer % options.length) + 1 : answer,
    ])
    finishQuiz(parent, article, { category, choices: Object.fromEntries(choices), seconds: 95 + articleIndex * 10, clears }, day)
  }
  finishFollowReading(parent, article, { num: 5, useTime: 150 }, day)
  takeQuiz(READING, articleIndex ? [3] : [1, 4])
  if (articleIndex % 2) takeQuiz(READING, [], true)
  else if (article.gradeType) takeQuiz(SENTENCES, [2])
}
