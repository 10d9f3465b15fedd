import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import { reportFailure, type FailureOptions } from './failure'

/** `new`: not requested yet. `more`: the server has more rows. `end`: all rows are loaded. `empty`: the server has none. */
export type ListState = 'new' | 'loading' | 'more' | 'end' | 'empty' | 'failed'

/** A page of rows, as the server returns it. Any field may be missing. */
export interface PageAnswer<Item> {
  list?: Item[] | null
  pageNum?: number | null
  total?: number | null
  totalPage?: number | null
}

type Answer<Item> = PageAnswer<Item> | Item[] | null | undefined

interface PagedListOptions extends FailureOptions {
  /** Rows of a full page. Needed if the server returns no totals: then a page with fewer rows is the last. */
  pageSize?: number
  /** Decides whether a page is the last one, in place of `isLastPage`. */
  isLast?: (answer: PageAnswer<unknown>, pageNum: number) => boolean
  /** Sends one request at a time: a reload waits until the pending request has ended, and ignores its answer. */
  inTurn?: boolean
}

const toPositive = (value: unknown) => (Number(value) > 0 ? Number(value) : 0)

/** Whether the server has no rows after this page. `loadedRows` counts the rows of all pages so far. */
export function isLastPage(answer: PageAnswer<unknown>, pageNum: number, loadedRows: number, pageSize = 0) {
  const rows = answer.list?.length ?? 0
  if (!rows) return true
  if (toPositive(answer.totalPage)) return pageNum >= toPositive(answer.totalPage)
  if (toPositive(answer.total)) return loadedRows >= toPositive(answer.total)
  return rows < pageSize || !pageSize
}

/** Throws if the answer contains something else than a list. */
function pageOf<Item>(data: Answer<Item>): PageAnswer<Item> & { list: Item[] } {
  const answer: PageAnswer<Item> = Array.isArray(data) ? { list: data } : (data ?? {})
  const list = answer.list ?? []
  if (!Array.isArray(list)) throw new TypeError('the answer holds no list')
  return { ...answer, list }
}

/**
 * A list that is loaded page by page. The number of the first page is 1.
 *
 * - `reload` loads all pages again that were loaded so far. The old rows stay until the new ones have arrived, and also if that fails.
 * - `restart` removes the rows at once and loads the first page: for another tab or filter.
 * - `more` loads the next page, or retries one that failed. It does nothing if there are no more pages.
 */
export function usePagedList<Item>(load: (page: { pageNum: number }) => Promise<Answer<Item>>, options: PagedListOptions = {}) {
  let nextPage = 1
  /** Number of the latest load, which may consist of several requests. Answers to earlier loads are ignored. */
  let latest = 0
  let pendingRequest: Promise<unknown> | undefined
  let pendingReload: Promise<boolean> | undefined

  const list = shallowReactive({
    items: [] as Item[],
    state: 'new' as ListState,
    /** Number of all rows on the server, or 0 if it doesn't say. */
    total: 0,
    reload() {
      const reload = (pendingReload = loadPages(1, Math.max(1, nextPage - 1)))
      return reload.finally(() => reload === pendingReload && (pendingReload = undefined))
    },
    restart() {
      list.clear()
      return loadPages(1)
    },
    /** Returns whether rows were added. */
    async more() {
      if (pendingReload && list.state === 'more') await pendingReload
      return list.state === 'loading' || list.state === 'end' || list.state === 'empty' ? false : loadPages(nextPage)
    },
    /** Removes all rows. If a request is pending, its answer is ignored. */
    clear() {
      latest++
      nextPage = 1
      pendingReload = undefined
      Object.assign(list, { items: [], total: 0, state: 'new' })
    },
    /** Takes over rows that were loaded elsewhere, such as by the previous page, and goes on after them. */
    resume(from: { items: Item[]; nextPage: number; total?: number; ended?: boolean }) {
      latest++
      nextPage = from.nextPage
      Object.assign(list, { items: from.items, total: from.total ?? 0, state: from.ended ? 'end' : 'more' })
    },
    get nextPage() {
      return nextPage
    },
  })

  async function request(pageNum: number) {
    const answer = (pendingRequest = load({ pageNum }))
    try {
      return await answer
    } finally {
      pendingRequest = undefined
    }
  }

  /** Loads the pages from `first` to `last` and shows them together. Returns whether it has shown any rows. */
  async function loadPages(first: number, last = first): Promise<boolean> {
    const current = ++latest
    const isLoaded = list.state === 'more' || list.state === 'end' || list.state === 'empty'
    // A reload happens in the background, without "加载中..." below the rows.
    if (first > 1 || !isLoaded) list.state = 'loading'
    try {
      if (options.inTurn && pendingRequest) await pendingRequest.catch(() => {})
      const rows: Item[] = []
      for (let pageNum = first; ; pageNum++) {
        if (current !== latest) return false
        const data = await request(pageNum)
        if (current !== latest) return false
        const answer = pageOf(data)
        rows.push(...answer.list)
        if (pageNum < last && answer.list.length) continue

        const answeredPage = toPositive(answer.pageNum) || pageNum
        list.items = first === 1 ? rows : [...list.items, ...rows]
        list.total = toPositive(answer.total)
        list.state = !list.items.length
          ? 'empty'
          : (options.isLast?.(answer, answeredPage) ?? isLastPage(answer, answeredPage, list.items.length, options.pageSize))
            ? 'end'
            : 'more'
        nextPage = answeredPage + 1
        return rows.length > 0
      }
    } catch (error) {
      if (current !== latest) return false
      if (list.state === 'loading') list.state = 'failed'
      reportFailure(error, options)
      return false
    }
  }

  // When the page closes, ignore all answers: no load has the number NaN.
  if (getCurrentScope()) onScopeDispose(() => (latest = NaN))
  return list
}
