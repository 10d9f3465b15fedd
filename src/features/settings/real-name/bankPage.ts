import type { Bank } from '@/api/realName'

export const PAGE_SIZE = 10

/**
 * Reads a page of banks from the server's answer, which is a list, or an object that has the list in one of several fields. `requestedPage`
 * is the number of the page, and `earlierRows` the number of rows on the pages before it.
 */
export function normalizeBankPage(answer: unknown, requestedPage: number, earlierRows: number) {
  const record = (answer ?? {}) as Record<string, unknown>
  const rows: Partial<Bank>[] = [answer, record.list, record.data, record.records].find(Array.isArray) ?? []
  const pageNum = Number(record.pageNum) || requestedPage
  const totalPage = Number(record.totalPage)
  const total = Number(record.total)
  if (totalPage > 0) return { rows, pageNum, hasMore: pageNum < totalPage }
  return { rows, pageNum, hasMore: total >= 0 ? earlierRows + rows.length < total : rows.length >= PAGE_SIZE }
}
