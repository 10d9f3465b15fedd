import type { Id } from '@/api/records'
import type { UnitTestStatus, UnitTestType } from '@/api/unitTest'

/** The three tests in their order. `field` is the field of `UnitTestStatus` that says whether the child has passed the test. */
export const TEST_TYPES = [
  { type: 1, name: '发音测试', field: 'soundIsPass' },
  { type: 2, name: '听写测试', field: 'dictationIsPass' },
  { type: 3, name: '音译汉测试', field: 'chineseIsPass' },
] as const satisfies { type: UnitTestType; name: string; field: keyof UnitTestStatus }[]

type PassField = number | null | undefined

export const isTaken = (field: PassField) => field !== null && field !== undefined
export const isPassed = (field: PassField) => isTaken(field) && Number(field) !== 0

export function testText(field: PassField) {
  if (!isTaken(field)) return '未测试'
  return isPassed(field) ? '已达标' : '未达标'
}

export const testUrl = ({ unitId, bookId }: { unitId: Id; bookId: Id }, type: number) =>
  `/unit-test/test?unitId=${unitId}&bookId=${bookId}&type=${type}`
