import { expect, test } from 'vitest'
import { catchUp, reviewDays } from './reviews'

test('a group comes back over 21 days, across the end of a month', () => {
  expect(reviewDays('2026-02-20')).toEqual(['2026-02-21', '2026-02-22', '2026-02-24', '2026-02-27', '2026-03-07', '2026-03-13'])
})

test('a missed review is due today, once for each group; later ones keep their day', () => {
  const review = (id: number, groupId: number, day: string) => ({ id, groupId, day, bookId: 1 })
  const reviews = [review(3, 7, '2026-03-09'), review(1, 7, '2026-03-05'), review(2, 7, '2026-03-06'), review(4, 8, '2026-03-06')]
  expect(catchUp(reviews, '2026-03-06')).toEqual([review(1, 7, '2026-03-06'), review(4, 8, '2026-03-06'), review(3, 7, '2026-03-09')])
})
