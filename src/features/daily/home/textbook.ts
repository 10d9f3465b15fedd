import type { CurrentBook } from '@/api/bookUnit'

/** The trial book, which everyone may study. */
const TRIAL_BOOK = 600

/** What a parent starts with who has chosen no book. */
export function firstBook(books: unknown): Partial<CurrentBook> {
  const list: CurrentBook[] = Array.isArray(books) ? books : []
  return list.find(({ bookId }) => bookId === TRIAL_BOOK) ?? list[0] ?? {}
}

export function titleOf({ editionName, gradeName }: Partial<CurrentBook>) {
  if (!editionName) return '未选择教材'
  return gradeName ? `${editionName}-${gradeName}` : editionName
}
