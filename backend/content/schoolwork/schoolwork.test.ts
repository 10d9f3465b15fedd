import { expect, test } from 'vitest'
import { classes } from '../classes'
import { pointsOf, questionOf } from './index'

test.each(classes)('every topic of $name has questions whose wrong answers are not also right', ({ book, topics }) => {
  const points = pointsOf(book)
  const untaught = topics.filter((topic) => !points.some(({ name }) => name === topic))
  expect(untaught.filter((topic) => !/复习|练习/.test(topic))).toEqual([])
  for (const point of points) {
    const questions = point.patterns.flatMap((pattern) => [2, 3, 4, 5, 6, 7, 8, 9].map((n) => questionOf(point, pattern, n)))
    for (const { layout, title, right, wrong } of questions.flatMap((question) => question.parts ?? question)) {
      if (layout === 'blanks') right.forEach((answer, place) => expect(wrong[place], title).not.toBe(answer))
      else expect(new Set([...right, ...wrong]).size, title).toBe(right.length + wrong.length)
    }
  }
})
