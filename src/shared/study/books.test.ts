import { expect, test } from 'vitest'
import { accentOf, firstBook } from './books'

test.each([
  [{ bookId: 5, subjectId: 102 }, 1],
  [{ bookId: 5, subjectId: 103 }, 2],
  [{ bookId: 600, subjectId: 401 }, 1],
  [{ bookId: 5, subjectId: undefined as never }, 2],
])('%j is spoken with accent %i', (chosen, accent) => {
  expect(accentOf(chosen)).toBe(accent)
})

test.each([
  ['the trial book, wherever it stands', [{ bookId: 1 }, { bookId: 600 }], 600],
  ['else the first one', [{ bookId: 1 }, { bookId: 2 }], 1],
  ['and none when there are no books', null, undefined],
])('a parent without a book starts with %s', (_, books, expected) => {
  expect(firstBook(books).bookId).toBe(expected)
})
