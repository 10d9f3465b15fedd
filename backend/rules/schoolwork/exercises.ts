import dayjs from 'dayjs'
import type { ClassBook } from '../../content/classes'
import { pointsOf, questionOf, type KnowledgePoint, type Question } from '../../content/schoolwork'
import { addDays } from '../ledger'
import type { Lesson } from '../lessons/timetable'
import { seededRandom } from './seededRandom'
import { finishedLessonsOf, type Pupil } from './pupils'

/*
 * The exercises that a child gets with each lesson, and the graded answers. Questions can't be answered in this app, so the
 * answers are simulated: they follow from the child's name and the question, and never change. All papers and reports use
 * `exercisesOf`, so their figures agree.
 */

export interface Answer {
  question: Question
  isRight: boolean
  seconds: number
}

/** The kinds of exercises, with the keys under which the reports count them. */
export const Source = {
  /** Before the lesson teaches its topic. */
  Quiz: 'a1',
  Classwork: 'a2',
  Homework: 'a4',
  /** The wrong questions of the previous lesson's exercises, once more. */
  Retry: 'a5',
  SelfStudy: 'a6',
  WeakPoints: 'a11',
  /** Quick sums. */
  Drill: 'a12',
  /** An arts subject has this in place of the quiz. */
  Challenge: 'a15',
} as const
export type Source = (typeof Source)[keyof typeof Source]

export interface Moment {
  day: string
  hour: number
}

/** Questions that the child answers in one go, at `day` and `hour`. */
export interface Exercise extends Moment {
  /** The lesson's id, followed by two digits that count the lesson's exercises. */
  id: number
  lesson: Lesson
  source: Source
  /** An exercise with a title is listed as a paper. */
  title?: string
  isDone: boolean
  questions: Question[]
  /** Empty until the exercise is done. */
  answers: Answer[]
}

/** An exercise that is not dated yet: `daysLater` and `hoursLater` count from the beginning of its lesson. */
type ExercisePlan = Pick<Exercise, 'source' | 'title' | 'questions'> & { daysLater?: number; hoursLater: number }

const MAX_POINTS_PER_PAPER = 4
const DRILL_LENGTH = 40

export const isArts = ({ clientType, category }: ClassBook) => clientType === 0 && category === 1

/** Returns the points that the latest lessons have taught, newest first. Revision lessons teach none. */
function recentPoints(lessons: Lesson[]) {
  const taught = lessons.toReversed().flatMap((lesson) => pointsOf(lesson.class.book).filter(({ name }) => name === lesson.topic))
  return [...new Set(taught)].slice(0, MAX_POINTS_PER_PAPER)
}

/** Returns a question for each pattern of the points and each of `seeds`, which vary the numbers in it. No question comes twice. */
function questionsOn(points: KnowledgePoint[], seeds: number[]) {
  const questions = points.flatMap((point) =>
    point.patterns.flatMap((pattern) => seeds.map((seed) => questionOf(point, pattern, 2 + (seed % 8)))),
  )
  return [...new Map(questions.map((question) => [question.id, question])).values()]
}

/**
 * Returns the exercises of the last of `lessons`, in the order in which they are done. `wrongQuestions`, from the previous
 * lesson's exercises, are repeated first.
 */
function planExercises(lessons: Lesson[], wrongQuestions: Question[]): ExercisePlan[] {
  const { topic, class: courseClass } = lessons.at(-1)!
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
    { source: Source.Retry, hoursLater: -1, questions: wrongQuestions },
    {
      source: isArts(courseClass.book) ? Source.Challenge : Source.Quiz,
      hoursLater: 0,
      questions: questionsOn(newest, [week + 1, week + 5]),
    },
    { source: Source.Classwork, hoursLater: 0, ...paper('随堂练习', questionsOn(points, [week, week + 3])) },
    { source: Source.Drill, hoursLater: 1, ...paper('口算挑战', drills) },
    { source: Source.Homework, hoursLater: 2, ...paper('课后作业', questionsOn(points, [week + 2])) },
    { source: Source.SelfStudy, daysLater: 2, hoursLater: 0, questions: questionsOn(points.slice(0, 2 + (week % 2)), [week + 4]) },
    { source: Source.WeakPoints, daysLater: 6, hoursLater: 0, ...paper('巩固提升', questionsOn(points.slice(-3), [week + 6])) },
  ]
}

/** Simulates an answer. A child knows some points better than others, less in the quiz before a lesson, and more in a retry or drill. */
function simulateAnswer(question: Question, name: string, source: Source, week: number): Answer {
  const { id, difficulty } = question.point
  const bonus = { [Source.Quiz]: -0.2, [Source.Retry]: 0.1, [Source.Drill]: 0.1 }[source as string] ?? 0
  const skill = 0.74 + seededRandom(name, id) * 0.34 - difficulty * 0.05 + bonus
  const seeds = [name, question.id, source, week]
  return {
    question,
    isRight: seededRandom(...seeds) < skill,
    seconds: Math.round(15 + difficulty * 10 + seededRandom('time', ...seeds) * 40),
  }
}

/** Returns all exercises that a child has been given in a class, earliest first. */
export function exercisesOf(pupil: Pupil, classId: number): Exercise[] {
  const lessons = finishedLessonsOf(pupil, classId)
  const all: Exercise[] = []
  let wrongQuestions: Question[] = []
  lessons.forEach((lesson, week) => {
    const exercises = planExercises(lessons.slice(0, week + 1), wrongQuestions).map(
      ({ daysLater = 0, hoursLater, ...plan }, index): Exercise => {
        const [day, hour] = [addDays(lesson.day, daysLater), lesson.class.startHour + hoursLater]
        // Exercises of a later day than the lesson count as done after midnight, so that reports don't change during the day.
        const isDone = !dayjs(day)
          .hour(daysLater ? 24 : hour + 1)
          .isAfter(dayjs())
        const answers = isDone
          ? plan.questions.map((question) => simulateAnswer(question, lesson.order.item.studentName, plan.source, week))
          : []
        return { ...plan, id: lesson.id * 100 + index, lesson, day, hour, isDone, answers }
      },
    )
    all.push(...exercises.filter(({ questions }) => questions.length))
    const wrong = answersIn(exercises).filter(({ isRight }) => !isRight)
    wrongQuestions = [...new Map(wrong.map(({ question }) => [question.id, question])).values()]
  })
  return all
}

export const answersIn = (exercises: Exercise[]) => exercises.flatMap(({ answers }) => answers)
export const answersOn = (point: KnowledgePoint, answers: Answer[]) => answers.filter(({ question }) => question.point === point)
export const pointsIn = (answers: Answer[]) => [...new Set(answers.map(({ question }) => question.point))]
