import dayjs from 'dayjs'
import type { ClassBook } from '../../content/classes'
import { pointsOf, questionOf, type KnowledgePoint, type Question } from '../../content/schoolwork'
import { addDays } from '../ledger'
import type { Lesson } from '../lessons/timetable'
import { chance } from './chance'
import { lessonsHeld, type Pupil } from './pupils'

/*
 * The one store of graded answers. Nobody answers questions in this app, so nothing is kept: every lesson
 * that was held sets the same kinds of work, and how the child did follows from its name. All papers and
 * reports count what `workOf` gives, and so they agree.
 */

export interface Answer {
  question: Question
  isRight: boolean
  seconds: number
}

/** Where questions are set, by the keys that the reports use. */
export const Source = {
  Quiz: 'a1',
  Classwork: 'a2',
  Homework: 'a4',
  Retry: 'a5',
  Own: 'a6',
  WeakPoints: 'a11',
  Drill: 'a12',
  Challenge: 'a15',
} as const
export type Source = (typeof Source)[keyof typeof Source]

export interface Moment {
  day: string
  hour: number
}

/** Its moment is the one at which it is done. */
export interface Work extends Moment {
  /** Its lesson's, with two more digits. */
  id: number
  lesson: Lesson
  source: Source
  /** Only what has a title is listed as a paper. */
  title?: string
  isDone: boolean
  questions: Question[]
  /** None until it is done. */
  answers: Answer[]
}

type Task = Pick<Work, 'source' | 'title' | 'questions'> & { daysLater?: number; hoursLater: number }

const POINTS_OF_A_PAPER = 4
const DRILL_LENGTH = 40

export const isArts = ({ clientType, category }: ClassBook) => clientType === 0 && category === 1

/** What the last lessons taught, the newest first. A lesson of revision teaches nothing new. */
function recentPoints(lessons: Lesson[]) {
  const taught = lessons.toReversed().flatMap((lesson) => pointsOf(lesson.class.book).filter(({ name }) => name === lesson.topic))
  return [...new Set(taught)].slice(0, POINTS_OF_A_PAPER)
}

/** A question of each pattern for each of `rounds`, and none twice. */
function questionsOn(points: KnowledgePoint[], rounds: number[]) {
  const questions = points.flatMap((point) =>
    point.patterns.flatMap((pattern) => rounds.map((round) => questionOf(point, pattern, 2 + (round % 8)))),
  )
  return [...new Map(questions.map((question) => [question.id, question])).values()]
}

/** What the last of `lessons` sets, in the order in which it is done. It begins with another try at what went wrong a week ago. */
function tasksOf(lessons: Lesson[], missed: Question[]): Task[] {
  const { topic, class: tutored } = lessons.at(-1)!
  const week = lessons.length
  const points = recentPoints(lessons)
  const newest = points.slice(0, 1)
  const drills = newest.flatMap((point) =>
    point.drill && point.name === topic
      ? Array.from({ length: DRILL_LENGTH }, (_, index) => questionOf(point, point.drill!, index + 10))
      : [],
  )
  const paper = (name: string, questions: Question[]) => ({ title: `${topic} ${name}`, questions })
  return [
    { source: Source.Retry, hoursLater: -1, questions: missed },
    { source: isArts(tutored.book) ? Source.Challenge : Source.Quiz, hoursLater: 0, questions: questionsOn(newest, [week + 1, week + 5]) },
    { source: Source.Classwork, hoursLater: 0, ...paper('随堂练习', questionsOn(points, [week, week + 3])) },
    { source: Source.Drill, hoursLater: 1, ...paper('口算挑战', drills) },
    { source: Source.Homework, hoursLater: 2, ...paper('课后作业', questionsOn(points, [week + 2])) },
    { source: Source.Own, daysLater: 2, hoursLater: 0, questions: questionsOn(points.slice(0, 2 + (week % 2)), [week + 4]) },
    { source: Source.WeakPoints, daysLater: 6, hoursLater: 0, ...paper('巩固提升', questionsOn(points.slice(-3), [week + 6])) },
  ]
}

/** A child has strong and weak points, knows less before the lesson, and more at a second try. */
function answerTo(question: Question, name: string, source: Source, week: number): Answer {
  const { id, difficulty } = question.point
  const edge = { [Source.Quiz]: -0.2, [Source.Retry]: 0.1, [Source.Drill]: 0.1 }[source as string] ?? 0
  const skill = 0.74 + chance(name, id) * 0.34 - difficulty * 0.05 + edge
  const causes = [name, question.id, source, week]
  return { question, isRight: chance(...causes) < skill, seconds: Math.round(15 + difficulty * 10 + chance('time', ...causes) * 40) }
}

/** All that a class has set a child, earliest first. */
export function workOf(pupil: Pupil, classId: number): Work[] {
  const lessons = lessonsHeld(pupil, classId)
  const all: Work[] = []
  let missed: Question[] = []
  lessons.forEach((lesson, week) => {
    const set = tasksOf(lessons.slice(0, week + 1), missed).map(({ daysLater = 0, hoursLater, ...task }, index): Work => {
      const [day, hour] = [addDays(lesson.day, daysLater), lesson.class.startHour + hoursLater]
      // Work of another day counts once that day is over, so that no figure depends on the hour at which it is asked for.
      const isDone = !dayjs(day)
        .hour(daysLater ? 24 : hour + 1)
        .isAfter(dayjs())
      const answers = isDone ? task.questions.map((question) => answerTo(question, lesson.order.item.studentName, task.source, week)) : []
      return { ...task, id: lesson.id * 100 + index, lesson, day, hour, isDone, answers }
    })
    all.push(...set.filter(({ questions }) => questions.length))
    const wrong = answersIn(set).filter(({ isRight }) => !isRight)
    missed = [...new Map(wrong.map(({ question }) => [question.id, question])).values()]
  })
  return all
}

export const answersIn = (work: Work[]) => work.flatMap(({ answers }) => answers)
export const answersOn = (point: KnowledgePoint, answers: Answer[]) => answers.filter(({ question }) => question.point === point)
export const pointsIn = (answers: Answer[]) => [...new Set(answers.map(({ question }) => question.point))]
