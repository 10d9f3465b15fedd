import type { UnitTestResult, UnitTestStatus } from '@/api/unitTest'
import { isPassed, isTaken, TEST_TYPES } from '../testTypes'

/** The result of a test, with the status of all three tests of its unit. `testType` is 0 if it is unknown. */
export type Report = Omit<UnitTestResult, 'testType'> & UnitTestStatus & { testType: number }

/** Adds the status to the result. If the result lacks its `testType`, that of the first taken test in `TEST_TYPES` is used. */
export function reportOf(record: Omit<UnitTestResult, 'testType'> & { testType?: number | string | null }, status: UnitTestStatus): Report {
  const { soundIsPass, dictationIsPass, chineseIsPass } = status
  const testType = Number(record.testType) || (TEST_TYPES.find(({ field }) => isTaken(status[field]))?.type ?? 0)
  return { ...record, testType, soundIsPass, dictationIsPass, chineseIsPass }
}

type TestProgress = UnitTestStatus & Pick<Report, 'testType'>

/**
 * Returns the next test that the child has not passed yet. After the last test, the search goes on with the first one. Returns undefined if
 * all are passed.
 */
export function nextTest(report: TestProgress) {
  const unpassedTests = TEST_TYPES.filter(({ field }) => !isPassed(report[field]))
  return unpassedTests.find(({ type }) => type > report.testType) ?? unpassedTests[0]
}

export function nextTestText(report?: TestProgress) {
  if (!report?.testType) return ''
  const next = nextTest(report)
  return next ? `前往${next.name}` : '已完成测试闯关'
}
