import { computed, reactive, shallowRef } from 'vue'
import { getBankInfo, type Bank } from '@/api/realName'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { normalizeBankPage, PAGE_SIZE } from './bankPage'

const SEARCH_DEBOUNCE_MS = 400

/** Banks by name: searched when the typing rests, and loaded page by page. Rows of two searches never mix. */
export function useBankSearch() {
  const page = usePage()
  const keyword = shallowRef('')
  const banks = shallowRef<Partial<Bank>[]>([])
  const selected = shallowRef<Partial<Bank>>()
  /** Requests on their way, also those whose answer will be dropped. */
  const pending = shallowRef(0)
  const failed = shallowRef(false)
  const loading = computed(() => pending.value > 0)
  let search = { bankName: '', nextPage: 1, hasMore: false }
  let waiting: ReturnType<typeof page.after>

  const wanted = () => keyword.value.trim()

  async function fetchPage() {
    const mine = search
    const { bankName, nextPage: pageNum } = mine
    const isFirst = !banks.value.length
    const isCurrent = () => page.alive && mine === search && bankName === wanted()
    pending.value++
    failed.value = false
    try {
      const answer = await getBankInfo({ bankName, pageNum, pageSize: PAGE_SIZE })
      if (!isCurrent()) return
      const found = normalizeBankPage(answer, pageNum, banks.value.length)
      banks.value = [...banks.value, ...found.rows]
      search = { bankName, nextPage: found.pageNum + 1, hasMore: found.hasMore }
      if (!banks.value.length) toast('未找到相关银行')
    } catch {
      if (!isCurrent()) return
      failed.value = true
      toast(isFirst ? '查询失败' : '加载失败')
    } finally {
      pending.value--
    }
  }

  function cancelWaiting() {
    clearTimeout(waiting)
    waiting = undefined
  }

  function doSearch() {
    cancelWaiting()
    search = { bankName: wanted(), nextPage: 1, hasMore: false }
    banks.value = []
    failed.value = false
    selected.value = undefined
    if (wanted()) void fetchPage()
  }

  /** While an input method composes, the text is not yet what the parent means. */
  function type(text: string, composing = false) {
    keyword.value = text
    cancelWaiting()
    if (composing) return
    if (wanted()) waiting = page.after(SEARCH_DEBOUNCE_MS, doSearch)
    else doSearch()
  }

  function searchNow() {
    doSearch()
    if (!wanted()) toast('请输入银行名称')
  }

  function leaveField() {
    if (waiting) doSearch()
  }

  function loadMore() {
    if (search.hasMore && search.bankName === wanted() && !loading.value) void fetchPage()
  }

  return reactive({ keyword, banks, selected, loading, failed, type, cancelWaiting, leaveField, searchNow, loadMore, retry: fetchPage })
}
