/*
 * Loads the commission records of a parent page by page, together with two sums of income.
 * `refresh` renews the user first, because the requests need the user's id, then fetches the sums,
 * and then loads the list if it is still empty. A new date range or student name starts the list
 * again but leaves sums that are already known unchanged.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { getScheduleCommissionRecordList, type CommissionRecordPage } from '@/api/commissions'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { endsAtTotal, usePagedList } from '@/shared/controls/usePagedList'
import type { DateRange } from '@/shared/kit/dateRange'
import { useUserStore } from '@/store/user'
import { getCurrentMonthTimeRange, getFilterTimeRange, monthOf } from './records'

const PAGE_SIZE = 10
const CREDITED_STATUS = 1

const amount = (value: unknown) => Number(value) || 0

/** Returns the total income and that of this month, and the commission records for the chosen days and student name. */
export function useCommissions() {
  const page = usePage()
  const user = useUserStore()
  // 0 if the id is missing or not a number. `refresh`, `restart` and `more` then request no
  // records.
  const parentId = computed(() => Number(user.userInfo.id) || 0)
  // Both figures stay undefined until an answer arrives. This lets `??=` in `fetchRecords` tell an
  // unknown figure from an income of 0.
  const figures = reactive<{ total?: number; month?: number }>({})
  const range = shallowRef(monthOf(new Date()))
  const studentName = ref('')
  const isOpening = ref(true)

  async function fetchSummary() {
    try {
      // One record is enough, because only the sums in the answer are used. The month is the
      // current one, whatever `range` holds.
      const query = { parentId: parentId.value, ...getCurrentMonthTimeRange(), pageNum: 1, pageSize: 1, accountStatus: CREDITED_STATUS }
      const answer: Partial<CommissionRecordPage> = (await getScheduleCommissionRecordList(query)) ?? {}
      Object.assign(figures, { total: amount(answer.commissionTotal), month: amount(answer.queryCommissionTotal) })
    } catch (error) {
      // The failure is only logged, so `refresh` goes on to the list, whose answer can still
      // supply the figures.
      console.error('获取课时收入统计失败', error)
    }
  }

  async function fetchRecords({ pageNum }: { pageNum: number }) {
    // Read before the request: the parent may choose other days or another name while it runs, and
    // the check below must use the values that were sent.
    const times = getFilterTimeRange(range.value)
    const filter = { ...times, studentName: studentName.value }
    const answer = await getScheduleCommissionRecordList({
      parentId: parentId.value,
      ...filter,
      pageNum,
      pageSize: PAGE_SIZE,
      accountStatus: CREDITED_STATUS,
    })
    // If `fetchSummary` failed, take the figures from this answer. `queryCommissionTotal` is the income for the chosen days and student, so
    // it is this month's income only if the whole month and all students are chosen.
    const month = getCurrentMonthTimeRange()
    figures.total ??= amount(answer?.commissionTotal)
    if (!filter.studentName && times.beginTime === month.beginTime && times.endTime === month.endTime)
      figures.month ??= amount(answer?.queryCommissionTotal)
    return answer
  }

  const records = usePagedList(fetchRecords, {
    isLast: endsAtTotal,
    log: '获取返佣记录失败',
    toast: '获取记录失败',
  })

  const restart = () => parentId.value && records.restart()
  const more = () => parentId.value && records.more()

  async function refresh() {
    await user.refreshUserInfo()
    if (!page.alive) return
    if (parentId.value) await fetchSummary()
    else toast('请先登录')
    isOpening.value = false
    // Loads only an empty list, so records that are already shown stay when `refresh` runs again.
    if (page.alive && !records.items.length && parentId.value) void records.reload()
  }

  function applySearch(typed: string) {
    if (typed.trim() === studentName.value) return
    studentName.value = typed.trim()
    void restart()
  }

  function handleDateRangeConfirm(chosen: DateRange) {
    range.value = chosen
    void restart()
  }

  // During the first `refresh`, the list stays 'new' while the user and the sums are fetched.
  // Without the second condition, that time wouldn't count as waiting.
  const isWaiting = computed(() => records.state === 'loading' || (isOpening.value && records.state === 'new'))

  return reactive({ figures, range, records, isWaiting, refresh, more, applySearch, handleDateRangeConfirm })
}
