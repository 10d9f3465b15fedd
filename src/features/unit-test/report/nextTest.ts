import type { UnitTestResult, UnitTestStatus } from '@/api/unitTest'
import { isPassed, isTaken, TEST_TYPES } from '../testTypes'

/** A test's record with how all three tests of its unit stand; `testType` 0 where nothing tells it. */
export type Report = Omit<UnitTestResult, 'testType'> & UnitTestStatus & { testType: number }

/** A record that does not name its test is of the first one that was taken. */
export function reportOf(record: Omit<UnitTestResult, 'testType'> & { testType?: number | string | null }, status: UnitTestStatus): Report {
  const { soundIsPass, dictationIsPass, chineseIsPass } = status
  const testType = Number(record.testType) || (TEST_TYPES.find(({ field }) => isTaken(status[field]))?.type ?? 0)
  return { ...record, testType, soundIsPass, dictationIsPass, chineseIsPass }
}

type Standing = UnitTestStatus & Pick<Report, 'testType'>

/** The first test after this one that is still to pass, else the first of all; none when the unit is done. */
export function nextTest(report: Standing) {
  const open = TEST_TYPES.filter(({ field }) => !isPassed(report[field]))
  return open.find(({ type }) => type > report.testType) ?? open[0]
}

export function nextTestText(report?: Standing) {
  if (!report?.testType) return ''
  const next = nextTest(report)
  return next ? `前往${next.name}` : '已完成测试闯关'
}
