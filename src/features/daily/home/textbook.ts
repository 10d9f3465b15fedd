/*
 * Joins edition and grade into a title; a grade without an edition counts as no textbook.
 */
import type { CurrentBook } from '@/api/bookUnit'

export function titleOf({ editionName, gradeName }: Partial<CurrentBook>) {
  if (!editionName) return '未选择教材'
  return gradeName ? `${editionName}-${gradeName}` : editionName
}
