/*
 * Checks that the school books cover the topics of their classes, and that no wrong answer equals
 * a right one. It gathers the classes of several grades, then tries the patterns of each book with
 * small values of n.
 */
import { expect, test } from 'vitest'
import { classes } from '../classes'
import { classInGrade, pointsOf, questionOf } from './index'

/** Each school book is used in at least one of these grades. */
const GRADES = [110, 130, 140, 150, 160, 170]
const classesByGrade = new Set(GRADES.flatMap((gradeId) => classes.map((courseClass) => classInGrade(courseClass, gradeId))))

test.each([...classesByGrade])('each topic of $name in $book.gradeName has questions with one right answer', ({ book, topics }) => {
  expect(topics).not.toEqual([])
  const points = pointsOf(book)
  const untaught = topics.filter((topic) => !points.some(({ name }) => name === topic))
  expect(untaught.filter((topic) => !/复习|练习/.test(topic))).toEqual([])
  for (const point of points) {
    const questions = point.patterns.flatMap((pattern) => [2, 3, 4, 5, 6, 7, 8, 9].map((n) => questionOf(point, pattern, n)))
    // A composite has no answers of its own, so its parts are checked in its place.
    for (const { layout, title, right, wrong } of questions.flatMap((question) => question.parts ?? question)) {
      expect(title, 'has no word class').not.toMatch(/\b(n|v|adj)\./)
      // A wrong text belongs to the blank at the same index, so only pairs are compared: 3 and 2
      // may be wrong where 2 and 3 are right. In the other layouts, any repeated option makes the
      // set smaller than the sum.
      if (layout === 'blanks') right.forEach((answer, index) => expect(wrong[index], title).not.toBe(answer))
      else expect(new Set([...right, ...wrong]).size, title).toBe(right.length + wrong.length)
    }
  }
})
