/*
 * Checks with fixed dates how reviews are planned and how missed ones are moved.
 */
import { expect, test } from 'vitest'
import { rescheduleMissed, reviewDays } from './reviews'

test('the reviews of a group are spread over 21 days, also across the end of a month', () => {
  // February 2026 has 28 days, so 15 days after the 20th is 7 March.
  expect(reviewDays('2026-02-20')).toEqual(['2026-02-21', '2026-02-22', '2026-02-24', '2026-02-27', '2026-03-07', '2026-03-13'])
})

test('missed reviews move to today, one for each group; later reviews keep their day', () => {
  const review = (id: number, groupId: number, day: string) => ({ id, groupId, day, bookId: 1 })
  // Given out of order on purpose: reviews 1 and 2 of group 7 are both due, and the one with the
  // earlier day, 1, is kept.
  const reviews = [review(3, 7, '2026-03-09'), review(1, 7, '2026-03-05'), review(2, 7, '2026-03-06'), review(4, 8, '2026-03-06')]
  expect(rescheduleMissed(reviews, '2026-03-06')).toEqual([
    review(1, 7, '2026-03-06'),
    review(4, 8, '2026-03-06'),
    review(3, 7, '2026-03-09'),
  ])
})
