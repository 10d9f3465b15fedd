import { getPointsList, type PointLogItem } from '@/api/points'
import { usePage } from '@/phone/pages'
import { canLoadMorePointList } from '@/shared/account/featurePhones'
import { usePagedList } from '@/shared/controls/usePagedList'
import { useUserStore } from '@/store/user'

const PAGE_SIZE = 20

/** The changes of the balance, anew with every show. For most parents the first page is the last. */
export function useBalanceLog() {
  const page = usePage()
  const user = useUserStore()
  const mayPage = () => canLoadMorePointList(user.userInfo)

  const log = usePagedList<PointLogItem>(({ pageNum }) => getPointsList({ pageNum, pageSize: PAGE_SIZE }), {
    isLast: ({ list }): boolean => !mayPage() || (list?.length ?? 0) < PAGE_SIZE || log.items.length >= log.total,
    log: '获取余额明细失败',
  })
  page.onShow(log.reload)
  page.onReachBottom(() => mayPage() && log.more())
  return log
}
