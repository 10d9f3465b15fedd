/*
 * Checks `reportOf`, `nextTest` and `nextTestText` together, from the result of a test to the
 * label of the button and the type of the next test.
 */
import { expect, test } from 'vitest'
import type { UnitTestResult, UnitTestStatus } from '@/api/unitTest'
import { nextTest, nextTestText, reportOf } from './nextTest'

// The statuses are in the order of types 1, 2, 3. After test 3 the search wraps around to the
// first unpassed one. In the last row no test was taken, so the type is 0 and the label empty.
test.each([
  [1, [0, 1, null], '前往音译汉测试', 3],
  [2, [1, 0, 1], '前往听写测试', 2],
  [3, [0, null, 1], '前往发音测试', 1],
  [3, ['0', '1', '1'], '前往发音测试', 1],
  ['2', [0, 1, 0], '前往音译汉测试', 3],
  [3, [1, 2, 1], '已完成测试闯关', undefined],
  [null, [0, null, null], '前往听写测试', 2],
  [null, [null, null, null], '', 1],
])(
  'after test %o, with the status %j of the three tests, the button says "%s"',
  (testType, [soundIsPass, dictationIsPass, chineseIsPass], label, type) => {
    const status = { soundIsPass, dictationIsPass, chineseIsPass } as UnitTestStatus
    const report = reportOf({ ...({} as UnitTestResult), testType }, status)
    expect([nextTestText(report), nextTest(report)?.type]).toEqual([label, type])
  },
)
