/*
 * Checks which accent belongs to a book and which book is the default.
 */
import { expect, test } from 'vitest'
import { accentOf, defaultBookOf } from './books'

// 102 is the last British subject. The trial book 600 is British despite subject 401, and a
// missing subject counts as American.
test.each([
  [{ bookId: 5, subjectId: 102 }, 1],
  [{ bookId: 5, subjectId: 103 }, 2],
  [{ bookId: 600, subjectId: 401 }, 1],
  [{ bookId: 5, subjectId: undefined as never }, 2],
])('%j teaches the accent %i', (book, accent) => {
  expect(accentOf(book)).toBe(accent)
})

test.each([
  ['the trial book, wherever it is in the list', [{ bookId: 1 }, { bookId: 600 }], 600],
  ['the first book, if there is no trial book', [{ bookId: 1 }, { bookId: 2 }], 1],
  ['no book, if there are none', null, undefined],
])('the default book is %s', (_, books, expected) => {
  expect(defaultBookOf(books).bookId).toBe(expected)
})
