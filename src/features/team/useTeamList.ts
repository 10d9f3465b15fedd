import type { PageQuery } from '@/api/records'
import { usePagedList, type PageAnswer } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 10

/** A list of the team's pages. `refresh` brings it up to date, unless a page is on its way: that one is let finish. */
export function useTeamList<Item>(load: (page: PageQuery) => Promise<PageAnswer<Item>>, failure: string) {
  const list = usePagedList(({ pageNum }) => load({ pageNum, pageSize: PAGE_SIZE }), { log: failure })
  return Object.assign(list, { refresh: () => list.state !== 'loading' && list.reload() })
}
