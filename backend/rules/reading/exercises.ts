import type { AiQuestionDTO, AiQuizSubmit } from '@/api/aiReading'
import type { Article } from '../../content/articles'
import { Refusal } from '../../refusal'
import type { Parent } from '../../state'
import { addStudy, earnCoins, findDone, markDone, today } from '../ledger'
import { reportTask } from '../tasks'
import { clearWrongAnswers, noteWrongAnswers, questionsOf, READING, SENTENCES, type Category, type Choices } from './wrongQuestions'

/* Stores finished exercises on an article. The functions have a parameter `day` for demo data about the past. By default, it is today. */

const SOURCE = 3
const QUIZZES = { [READING]: { type: 3, name: '阅读练习' }, [SENTENCES]: { type: 6, name: '句型分析' } }
const FOLLOW_READING = { type: 7, name: '分句朗读' }
const MAX_FOLLOW_READING_COINS = 5

type Exercise = typeof FOLLOW_READING

/** Stores a finished exercise. Each brings coins once a day. The first exercise of a day counts the article as read. */
function finish(parent: Parent, article: Article, exercise: Exercise, { coins, seconds }: { coins: number; seconds: number }, day: string) {
  const itemOf = ({ type }: Exercise) => ({ bookId: article.unit.bookId, businessId: article.id, source: SOURCE, type })
  const isDone = (other: Exercise) => findDone(parent, itemOf(other), day).length > 0
  if (!isDone(exercise)) earnCoins(parent, coins, exercise.name, day)
  addStudy(parent, { seconds, readings: [...Object.values(QUIZZES), FOLLOW_READING].some(isDone) ? 0 : 1 }, day)
  markDone(parent, itemOf(exercise), day)
  if (day === today()) reportTask(parent, 'AI_READING_STUDY')
}

interface SubmittedQuiz {
  category: Category
  choices: Choices
  seconds: number
  /** Opened from the wrong-question book: if all answers are right, the wrong questions count as cleared. */
  clears: boolean
}

/** Reads the request with the chosen options. Ignores which of them the app calls right: `finishQuiz` decides that. */
export function readQuiz({ categoryType, aiQuestionDTOList: answers, useTime, wrongQuestion }: AiQuizSubmit): SubmittedQuiz {
  if ((categoryType !== READING && categoryType !== SENTENCES) || !Array.isArray(answers) || !answers.length)
    throw new Refusal('答题内容有误')
  const choices = answers.map((answer: AiQuestionDTO | null) => [Number(answer?.questionId), Number(answer?.order) || 0])
  return { category: categoryType, choices: Object.fromEntries(choices), seconds: useTime, clears: Number(wrongQuestion) === 1 }
}

/** Stores a finished quiz, which brings a coin for each right answer. */
export function finishQuiz(parent: Parent, article: Article, { category, choices, seconds, clears }: SubmittedQuiz, day = today()) {
  const questions = questionsOf(article, category)
  const wrong = questions.filter(({ id, answer }) => choices[id] !== answer)
  if (wrong.length) noteWrongAnswers(parent, article, category, Object.fromEntries(wrong.map(({ id }) => [id, choices[id] ?? 0])), day)
  else if (clears) clearWrongAnswers(parent, article, category)
  finish(parent, article, QUIZZES[category], { coins: questions.length - wrong.length, seconds }, day)
}

export function finishFollowReading(parent: Parent, article: Article, { num, useTime }: { num: unknown; useTime: number }, day = today()) {
  const coins = Math.min(Math.max(Math.floor(Number(num)) || 0, 0), MAX_FOLLOW_READING_COINS)
  finish(parent, article, FOLLOW_READING, { coins, seconds: useTime }, day)
}
