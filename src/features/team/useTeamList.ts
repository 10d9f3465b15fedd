import type { PageQuery } from '@/api/records'
import { usePagedList, type PageAnswer } from '@/shared/controls/usePagedList'

const PAGE_SIZE = 10

/** Returns a paged list with a further method `refresh`, which reloads it unless it is loading already. `log` is logged on a failure. */
export function useTeamList<Item>(load: (page: PageQuery) => Promise<PageAnswer<Item>>, log: string) {
  const list = usePagedList(({ pageNum }) => load({ pageNum, pageSize: PAGE_SIZE }), { log })
  return Object.assign(list, { refresh: () => list.state !== 'loading' && list.reload() })
}
