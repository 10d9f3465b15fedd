/*
 * Holds the state of the order list: a category, a tab for each category, and separate paged lists
 * for courses and exchanges. The category picks the current list, whose items are mapped to cards,
 * and the state of the foot follows from both. Course orders are also filtered after loading, so a
 * page can arrive and yield no cards; a watcher then asks for the next one.
 */
import { computed, reactive, shallowRef, watch } from 'vue'
import { getCourseGoodsOrder, selectGoodsOrders } from '@/api/orders'
import type { Paged } from '@/api/records'
import { getUnfilledExperienceOrderIdSet } from '@/shared/account/pendingExperienceOrder'
import { usePagedList } from '@/shared/controls/usePagedList'
import { coinTabs, filterCourseGoodsByTab, mapCoinOrder, mapCourseGoodsOrder, primaryTabs, productTabs } from './cards'

const pageSize = 10

/**
 * Turns an answer without data into a rejection, so it takes the same path as a failed request.
 */
function requireData<Order>(page: Paged<Order> | null) {
  if (!page) throw new Error('the answer holds no data')
  return page
}

/** Returns the orders of the chosen category and tab. Each category remembers its tab. */
export function useOrders() {
  const category = shallowRef(primaryTabs[0]!)
  const productTab = shallowRef(productTabs[0]!)
  const coinTab = shallowRef(coinTabs[0]!)
  const unfilledIds = shallowRef(new Set<string>())

  const courses = usePagedList(
    async ({ pageNum }) => {
      const page = await getCourseGoodsOrder({ status: productTab.value.status, pageNum, pageSize })
      // `cards` reads this ref, so cards from earlier pages are mapped again with the new set.
      unfilledIds.value = getUnfilledExperienceOrderIdSet()
      return requireData(page)
    },
    { pageSize, log: '获取商品订单列表失败' },
  )
  const exchanges = usePagedList(
    async ({ pageNum }) => requireData(await selectGoodsOrders({ statusList: coinTab.value.statusList, pageNum, pageSize })),
    { pageSize, log: '获取学币订单列表失败' },
  )

  const showsCourses = computed(() => category.value.key === 'product')
  const list = () => (showsCourses.value ? courses : exchanges)
  const cards = computed(() =>
    showsCourses.value
      ? filterCourseGoodsByTab(courses.items, productTab.value).map((order) => mapCourseGoodsOrder(order, unfilledIds.value))
      : exchanges.items.map(mapCoinOrder),
  )

  /** Whether the tab's filter has removed all orders so far. As later pages may contain matching ones, loads more at once. */
  const needsMore = computed(() => list().state === 'more' && !cards.value.length)
  // The callback runs only when the value changes, so a further page is requested after
  // `needsMore` has been false in between, as it is while the list is 'loading'.
  watch(needsMore, () => needsMore.value && void list().more())

  /** The state for `ListFoot`. It is never 'end', which would show "没有更多了" below the cards. */
  const state = computed(() => {
    const { state } = list()
    if (state === 'loading' || state === 'failed') return state
    // 'empty' needs a list with neither cards nor further pages. Until then a search through pages
    // without matches looks like loading.
    return state === 'new' || needsMore.value ? 'loading' : cards.value.length ? 'loaded' : 'empty'
  })

  return reactive({
    cards,
    category: computed(() => category.value.key),
    tabs: computed(() => (showsCourses.value ? productTabs : coinTabs)),
    tab: computed(() => (showsCourses.value ? productTab : coinTab).value.key),
    state,
    reload: () => list().reload(),
    more: () => list().more(),
    changeCategory(index: number) {
      // This must come before the category changes, because `list()` returns the other list
      // afterwards.
      list().clear()
      category.value = primaryTabs[index]!
      void list().restart()
    },
    changeSecondaryTab(index: number) {
      // The tab is set before the restart, since the request reads it when it is sent.
      if (showsCourses.value) productTab.value = productTabs[index]!
      else coinTab.value = coinTabs[index]!
      void list().restart()
    },
  })
}
