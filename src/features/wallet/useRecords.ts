import type { Paged, PageQuery } from '@/api/records'
import { endsAtTotal, usePagedList } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 10

export type Records = ReturnType<typeof useRecords>

/** Returns a paged list of top-ups, withdrawals or gifts. It ends when it has as many rows as the server's `total`. */
export function useRecords<Item>(load: (page: PageQuery) => Promise<Paged<Item>>, failureLabel: string) {
  return usePagedList<Item>(({ pageNum }) => load({ pageNum, pageSize: PAGE_SIZE }), { isLast: endsAtTotal, log: failureLabel })
}
