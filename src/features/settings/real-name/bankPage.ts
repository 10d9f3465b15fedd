import type { Bank } from '@/api/realName'

export const PAGE_SIZE = 10

/** A page of banks in whichever form it came, and whether another follows the `before` rows and these. */
export function normalizeBankPage(answer: unknown, asked: number, before: number) {
  const record = (answer ?? {}) as Record<string, unknown>
  const rows: Partial<Bank>[] = [answer, record.list, record.data, record.records].find(Array.isArray) ?? []
  const pageNum = Number(record.pageNum) || asked
  const totalPage = Number(record.totalPage)
  const total = Number(record.total)
  if (totalPage > 0) return { rows, pageNum, hasMore: pageNum < totalPage }
  return { rows, pageNum, hasMore: total >= 0 ? before + rows.length < total : rows.length >= PAGE_SIZE }
}
