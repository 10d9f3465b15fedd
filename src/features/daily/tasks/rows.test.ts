/*
 * Checks the rows of the task list: the text and look of each button, then which tasks are listed,
 * and in what order.
 */
import { expect, test } from 'vitest'
import type { TaskItem } from '@/api/parent'
import { buttonOf, signInRow, taskRows, type TaskRow } from './rows'

// A sign-in row with status 1 still says "去签到", so it is never claimed like other tasks. Claiming
// changes the text but keeps the look.
test.each<[Partial<TaskRow>, boolean, string, string]>([
  [signInRow(true), false, '已签到', 'claimed'],
  [signInRow(false), false, '去签到', 'go'],
  [{ isSignIn: true, status: 1 }, false, '去签到', 'go'],
  [{ status: 2 }, false, '已领取', 'claimed'],
  [{ status: 1 }, true, '领取中...', 'claim'],
  [{ status: 1 }, false, '领取', 'claim'],
  [{ status: 0 }, false, '去完成', 'go'],
])('%o, claiming %s: "%s"', (row, isClaiming, text, look) => {
  expect(buttonOf({ id: 1, ...row }, isClaiming)).toEqual({ text, look })
})

test('the rows leave out the sign-in, treat unknown statuses as 0 (to do) and end with the claimed tasks', () => {
  // The cast lets in what the type forbids, such as statuses sent as text. The code ' login ' must
  // be recognized despite its spaces and small letters.
  const tasks = [
    { id: 1, taskCode: 'WORD_STUDY', status: '2' },
    { id: 2, taskCode: ' login ', status: 0 },
    { id: 3, taskCode: 'REVIEW_ONCE', status: 7 },
    { id: 4, taskCode: 'STUDY_REPORT', status: '1' },
  ] as unknown as TaskItem[]
  expect(taskRows(tasks).map(({ id, status }) => [id, status])).toEqual([
    [3, 0],
    [4, 1],
    [1, 2],
  ])
})
