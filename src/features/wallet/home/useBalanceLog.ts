import { getPointsList, type PointLogItem } from '@/api/points'
import { usePage } from '@/phone/pages'
import { canLoadMorePointList } from '@/shared/account/featurePhones'
import { endsAtTotal, usePagedList } from '@/shared/controls/usePagedList'
import { useUserStore } from '@/store/user'

const PAGE_SIZE = 20

/** Returns the changes of the balance, reloaded whenever the page shows. Most parents may load only the first page of them. */
export function useBalanceLog() {
  const page = usePage()
  const user = useUserStore()
  const canLoadMore = () => canLoadMorePointList(user.userInfo)

  const log = usePagedList<PointLogItem>(({ pageNum }) => getPointsList({ pageNum, pageSize: PAGE_SIZE }), {
    isLast: (answer, ...loaded) => !canLoadMore() || (answer.list?.length ?? 0) < PAGE_SIZE || endsAtTotal(answer, ...loaded),
    log: '获取余额明细失败',
  })
  page.onShow(log.reload)
  page.onReachBottom(() => canLoadMore() && log.more())
  return log
}
