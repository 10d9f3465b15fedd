/*
 * Checks the progress bar, the texts on the rank cards and the view of a past battle with small
 * fixed tables.
 */
import { expect, it } from 'vitest'
import { getDisplayText, getProgressPercent, outcomeOf, sidesOf } from './record'

// 1 of 1000 is 0.1 percent and is raised to 2, while 12.5 rounds to 13.
it.each([
  [0, 0, 100],
  [0, 1000, 0],
  [1, 1000, 2],
  [125, 1000, 13],
  [1500, 1000, 100],
])('%i of %i experience fill %i percent', (exp, minExp, percent) => expect(getProgressPercent(exp, minExp)).toBe(percent))

/**
 * The ranks need 0, 3 and 8 wins, and 0, 1500 and 4000 experience.
 */
const ladder = [0, 3, 8].map((wins, index) => ({ id: index, sort: index + 1, minMatchCount: wins, minExp: wins * 500 }))

it.each([
  [{ sort: 1, winCount: 2, exp: 1600 }, ['距离下一段位需赢1局和0经验值', '需赢1局和0经验值解锁', '需赢6局和2400经验值解锁']],
  [{ sort: 3, winCount: 9, exp: 4600 }, ['', '', '距离下一段位需赢0局和0经验值']],
])('what a player with %o still needs for each rank', (standing, lines) =>
  expect(ladder.map((rank) => getDisplayText(rank, ladder, standing))).toEqual(lines),
)

const room = { id: 1, player1Id: 41, player1Score: 70, player1Icon: '', player2Id: 42, player2Score: 80, player2Icon: '' }

// User 7 did not play: the seats keep their order, and the outcome is still a loss.
it.each([
  [42, 42, [80, 70], 'win'],
  [7, 42, [70, 80], 'lose'],
  [41, null, [70, 80], 'draw'],
])('user %i in a battle won by %s', (userId, winnerId, scores, outcome) => {
  expect(sidesOf(room, userId).map(({ score }) => score)).toEqual(scores)
  expect(outcomeOf({ ...room, winnerId }, userId)).toBe(outcome)
})
