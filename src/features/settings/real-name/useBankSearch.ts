/*
 * Holds the keyword, the rows found so far and the position in the pages. `type` starts a search
 * after a delay, `searchNow` at once, and `onBlur` brings a waiting one forward. All of them go
 * through `doSearch`, which clears the results before `fetchPage` appends the first page.
 * `loadMore` and `retry` call `fetchPage` directly and continue from `search`.
 */
import { computed, reactive, shallowRef } from 'vue'
import { getBankInfo, type Bank } from '@/api/realName'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { normalizeBankPage, PAGE_SIZE } from './bankPage'

const SEARCH_DEBOUNCE_MS = 400

/** Searches banks by name when the parent has stopped typing, and loads them page by page. Ignores the answers to earlier searches. */
export function useBankSearch() {
  const page = usePage()
  const keyword = shallowRef('')
  const banks = shallowRef<Partial<Bank>[]>([])
  const selected = shallowRef<Partial<Bank>>()
  /** Number of pending requests, also of those whose answer will be ignored. */
  const pending = shallowRef(0)
  const failed = shallowRef(false)
  const loading = computed(() => pending.value > 0)
  // Replaced, never changed in place: `fetchPage` compares the object itself to find out whether
  // its answer is still wanted.
  let search = { bankName: '', nextPage: 1, hasMore: false }
  let delayedSearch: ReturnType<typeof page.after>

  const trimmedKeyword = () => keyword.value.trim()

  async function fetchPage() {
    const thisSearch = search
    const { bankName, nextPage: pageNum } = thisSearch
    const isFirst = !banks.value.length
    // The keyword is compared too, because during the delay or while composing it has changed but
    // `search` has not.
    const isCurrent = () => page.alive && thisSearch === search && bankName === trimmedKeyword()
    pending.value++
    failed.value = false
    try {
      const answer = await getBankInfo({ bankName, pageNum, pageSize: PAGE_SIZE })
      if (!isCurrent()) return
      const found = normalizeBankPage(answer, pageNum, banks.value.length)
      banks.value = [...banks.value, ...found.rows]
      // The new object also makes a second answer for the same page outdated, so its rows aren't
      // added twice. After a failure `search` stays as it was, and the same page is requested
      // again.
      search = { bankName, nextPage: found.pageNum + 1, hasMore: found.hasMore }
      if (!banks.value.length) toast('未找到相关银行')
    } catch {
      if (!isCurrent()) return
      failed.value = true
      toast(isFirst ? '查询失败' : '加载失败')
    } finally {
      // Runs after the early returns as well; otherwise an ignored answer would leave `loading`
      // true.
      pending.value--
    }
  }

  function cancelDelayedSearch() {
    clearTimeout(delayedSearch)
    // `onBlur` takes a set value as a waiting search, so it must be cleared once the search has
    // run.
    delayedSearch = undefined
  }

  function doSearch() {
    cancelDelayedSearch()
    search = { bankName: trimmedKeyword(), nextPage: 1, hasMore: false }
    banks.value = []
    failed.value = false
    selected.value = undefined
    if (trimmedKeyword()) void fetchPage()
  }

  /** Called when the text has changed. Doesn't search while the parent is still composing Chinese characters. */
  function type(text: string, composing = false) {
    keyword.value = text
    cancelDelayedSearch()
    if (composing) return
    if (trimmedKeyword()) delayedSearch = page.after(SEARCH_DEBOUNCE_MS, doSearch)
    else doSearch()
  }

  function searchNow() {
    doSearch()
    if (!trimmedKeyword()) toast('请输入银行名称')
  }

  function onBlur() {
    if (delayedSearch) doSearch()
  }

  function loadMore() {
    // `loading` counts ignored requests too, so the next page waits for those as well.
    if (search.hasMore && search.bankName === trimmedKeyword() && !loading.value) void fetchPage()
  }

  return reactive({ keyword, banks, selected, loading, failed, type, cancelDelayedSearch, onBlur, searchNow, loadMore, retry: fetchPage })
}
