/*
 * Feeds sign-in statuses of different shapes to the card and checks how many of its seven days
 * light up.
 */
import { expect, test } from 'vitest'
import { signCard } from './signCard'

// The count of days matters only if the streak goes on: 5 days with no sign-in today or yesterday
// light none, while 12 are cut to 7. Texts and numbers are accepted as flags, but 'yes' is not
// true.
test.each([
  [{ signedToday: false, signedYesterday: false, effectiveDay: 5 }, 0],
  [{ signedToday: true, signedYesterday: false, effectiveDay: 0 }, 1],
  [{ signedToday: true, signedYesterday: false, effectiveDay: 4 }, 4],
  [{ signedToday: false, signedYesterday: true, effectiveDay: 3 }, 3],
  [{ signedToday: true, signedYesterday: true, effectiveDay: 12 }, 7],
  [{ signedToday: false, signedYesterday: true, effectiveDay: 0 }, 0],
  // If `signedYesterday` is missing, it is guessed: a single day in a row was yesterday only if `cumulative` shows earlier ones.
  [{ signedToday: false, effectiveDay: 1, cumulative: 6 }, 1],
  [{ signedToday: false, effectiveDay: 1, cumulative: 1 }, 0],
  [{ signedToday: ' TRUE ', effectiveDay: '3' }, 3],
  [{ signedToday: '0', signedYesterday: 'yes', effectiveDay: 3 }, 0],
  [{ code: 0, data: { signedToday: 1, effectiveDay: 2 } }, 2],
  [null, 0],
])('%j highlights %i days', (status, lit) => {
  expect(signCard(status).weekdone).toBe(lit)
})

test('a status without a count of days in a row shows 0', () => {
  // Day 1 signed today is no continued streak, so the one lit day comes from `signedToday` itself.
  expect(signCard({ signedToday: true, effectiveDay: 1 })).toEqual({ signedToday: true, continuous: 0, weekdone: 1 })
})
