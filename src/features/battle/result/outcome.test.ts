/*
 * Checks the banner, the seats and the reward line of a result. The rows vary one battle, in which
 * player 41 beats player 42 by 9 to 0, or change only who looks at it.
 */
import { expect, it } from 'vitest'
import { bannerOf, rewardLine, sidesOf, type Detail, type Outcome, type Viewer } from './outcome'

const player = (userId: number, playerName: string) => ({ userId, playerName, imagePath: '', sort: 1, integral: 0, exp: 0 })
const detail: Detail = {
  ...{ player1: player(41, '糖糖'), player1TotalScore: 9, player2: player(42, '乐乐'), winnerId: 41 },
  questionRecordList: [{ wordName: 'cat', wordParaphrase: '猫', player1Score: 9, player2Score: 0 }],
}

// A player's own view compares the scores and ignores `winnerId`: with 10 to 9, user 42 wins
// although 41 is the stored winner. With a `shareUser`, only `winnerId` counts, so null is a draw
// even at 9 to 0.
it.each<[Viewer, Detail, Outcome]>([
  [{ shared: false, userId: 41 }, {}, 'win'],
  [{ shared: false, userId: 42 }, {}, 'lose'],
  [{ shared: false, userId: 42 }, { player2TotalScore: 10 }, 'win'],
  [{ shared: false, userId: 42 }, { player2TotalScore: 9 }, 'draw'],
  [{ shared: false, userId: 7 }, {}, 'draw'],
  [{ shared: true }, { player2TotalScore: 10 }, 'lose'],
  [{ shared: true, shareUser: '42' }, { winnerId: 42 }, 'win'],
  [{ shared: true, shareUser: '42' }, {}, 'lose'],
  [{ shared: true, shareUser: '41' }, { winnerId: null }, 'draw'],
])('the viewer %o of the result %o sees a %s', (viewer, change, outcome) =>
  expect(bannerOf({ ...detail, ...change }, viewer)).toBe(outcome),
)

// User 7 did not play and gets the second player's score under the name 我.
it.each<[Viewer, object, object]>([
  [
    { shared: false, userId: 41 },
    { name: '我', score: 9, wasCorrect: [true] },
    { name: '乐乐', score: 0, wasCorrect: [false] },
  ],
  [
    { shared: false, userId: 7 },
    { name: '我', score: 0, wasCorrect: [false] },
    { name: '糖糖', score: 9, wasCorrect: [true] },
  ],
  [
    { shared: true, shareUser: '41' },
    { name: '乐乐', score: 0 },
    { name: '糖糖', score: 9 },
  ],
])('the seats for %o', (viewer, left, right) => expect(sidesOf(detail, viewer)).toMatchObject({ left, right }))

// Zero `integral` still gives a line about experience, but a missing one gives no line.
it.each([
  [{ integral: 5, exp: 20 }, '恭喜您获得5学币和20经验值'],
  [{ integral: 0, exp: 10 }, '获得10经验值'],
  [{ exp: 10 }, ''],
])('the reward %o', (reward, line) => expect(rewardLine(reward)).toBe(line))
