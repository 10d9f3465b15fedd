import { getCurrentScope, hasInjectionContext, inject, onScopeDispose, shallowReactive } from 'vue'
import { fieldsOf } from '@/http/fields'
import { pageKey } from '@/phone/pages'
import { reportFailure, type FailureOptions } from './failure'
import { findOldRows, findScrolledPart, joinRows } from './rows'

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

interface PagedListOptions<Item> extends FailureOptions {
  /** Returns what identifies a row, by default its `id`. If a row comes again on a later page, it is left out there. */
  idOf?: (row: Item) => unknown
  /** Rows of a full page. Needed if the server returns no totals: then a page with fewer rows is the last. */
  pageSize?: number
  /** Decides whether a page is the last one, in place of `isLastPage`. */
  isLast?: (answer: PageAnswer<unknown>, pageNum: number, loadedRows: number) => boolean
  /** Sends one request at a time: a reload waits until the pending request has ended, and ignores its answer. */
  inTurn?: boolean
  /** A reload also keeps the rows below the screen: the user may have selected some of them. */
  keepsRows?: boolean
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

/** The `isLast` of lists that end at the server's `total`. If that is missing, the first page is the last. */
export const endsAtTotal = ({ list, total }: PageAnswer<unknown>, _pageNum: number, loadedRows: number) =>
  !list?.length || loadedRows >= toPositive(total)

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
 * - `reload` loads at most three pages again: page 1 and those on the screen. If the user has scrolled further down than page 3, the other
 *   rows stay as they are. Otherwise they are removed, and come back when the user reaches the end.
 * - `restart` removes the rows at once and loads the first page: for another tab or filter.
 * - `more` loads the next page, or retries one that failed. It does nothing if there are no more pages.
 *
 * Old rows stay until the new ones have arrived, and also if a request fails.
 */
export function usePagedList<Item>(load: (page: { pageNum: number }) => Promise<Answer<Item>>, options: PagedListOptions<Item> = {}) {
  const { idOf = (row) => fieldsOf(row).id } = options
  const join = (earlier: Item[], next: Item[]) => joinRows(earlier, next, idOf)
  /** Undefined outside of pages, as in tests. */
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  let nextPage = 1
  /** Whether rows may have moved to other pages since they were loaded. Then the last page is loaded again together with the next one. */
  let hasOldRows = false
  /** Number of the latest load, which may consist of several requests. Answers to earlier loads are ignored. */
  let latest = 0
  let pendingRequest: Promise<unknown> | undefined
  let pendingReload: Promise<boolean> | undefined

  const list = shallowReactive({
    items: [] as Item[],
    state: 'new' as ListState,
    /** Number of all rows on the server, or 0 if it doesn't say. */
    total: 0,
    /** Returns whether the server has any rows, or false if it could not be asked. */
    reload: () => (pendingReload = reloadPages()),
    restart() {
      list.clear()
      return list.reload()
    },
    /** Returns whether rows were added. */
    async more(): Promise<boolean> {
      if (list.state === 'loading' || list.state === 'end' || list.state === 'empty') return false
      list.state = 'loading'
      if (pendingReload) return moreAfter(pendingReload)
      const { items } = list
      const loaded = await loadPages(items, hasOldRows ? nextPage - 1 : nextPage)
      if (loaded) show(items, loaded)
      return list.items.length > items.length
    },
    /** Removes all rows. If a request is pending, its answer is ignored. */
    clear() {
      latest++
      nextPage = 1
      hasOldRows = false
      pendingReload = undefined
      Object.assign(list, { items: [], total: 0, state: 'new' })
    },
    /** Takes over rows that were loaded elsewhere, such as by the previous page, and goes on after them. */
    resume(from: { items: Item[]; nextPage: number; total?: number; ended?: boolean }) {
      list.clear()
      nextPage = from.nextPage
      Object.assign(list, { items: from.items, total: from.total ?? 0, state: from.ended ? 'end' : 'more' })
    },
    get nextPage() {
      return nextPage
    },
  })

  /** Loads the next page after `reload`. If another reload has begun meanwhile, waits for that one, too. */
  async function moreAfter(reload: Promise<boolean>): Promise<boolean> {
    await reload
    if (pendingReload && pendingReload !== reload) return moreAfter(pendingReload)
    return list.state === 'more' && list.more()
  }

  async function request(pageNum: number) {
    const answer = (pendingRequest = load({ pageNum }))
    try {
      return await answer
    } finally {
      pendingRequest = undefined
    }
  }

  const isEnd = (answer: PageAnswer<Item>, pageNum: number, loadedRows: number) =>
    options.isLast?.(answer, pageNum, loadedRows) ?? isLastPage(answer, pageNum, loadedRows, options.pageSize)

  /**
   * Loads pages that follow the rows `before`, up to the page `last`. Without `last`, loads pages until one has a row that is not in `before`:
   * new rows on the server may have pushed only known ones to the next page. Returns the rows and the last answer, or undefined after a
   * failure, or if another load has begun meanwhile.
   */
  async function loadPages(before: Item[], first: number, last?: number) {
    const current = ++latest
    try {
      if (options.inTurn && pendingRequest) await pendingRequest.catch(() => {})
      let rows: Item[] = []
      for (let pageNum = first; ; pageNum++) {
        if (current !== latest) return
        const data = await request(pageNum)
        if (current !== latest) return
        const answer = pageOf(data)
        // Some servers answer each page with "pageNum: 1".
        const answeredPage = Math.max(toPositive(answer.pageNum), pageNum)
        const joined = join(rows, answer.list)
        // Some servers ignore the page number and send the same rows each time.
        const isRepeated = answer.list.length > 0 && joined.length === rows.length
        rows = joined
        const loadedRows = join(before, rows).length
        const isDone = last ? pageNum === last : loadedRows > before.length
        if (isDone || isRepeated || isEnd(answer, answeredPage, loadedRows)) return { rows, answer, pageNum: answeredPage, isRepeated }
      }
    } catch (error) {
      if (current !== latest) return
      pendingReload = undefined
      if (list.state === 'loading') list.state = 'failed'
      reportFailure(error, options)
    }
  }

  type LoadedPages = NonNullable<Awaited<ReturnType<typeof loadPages>>>

  /** Shows the loaded pages after the rows `before`, and ends the load. */
  function show(before: Item[], { rows, answer, pageNum, isRepeated }: LoadedPages) {
    const items = join(before, rows)
    const state: ListState = !items.length ? 'empty' : isRepeated || isEnd(answer, pageNum, items.length) ? 'end' : 'more'
    Object.assign(list, { items, total: toPositive(answer.total), state })
    nextPage = pageNum + 1
    hasOldRows = false
    // Not later: a watcher of the state may call `more` at once.
    pendingReload = undefined
  }

  /** Returns the number of the loaded page at the lower edge of the screen. */
  const pageOnScreen = () => Math.ceil(findScrolledPart(page?.element) * (nextPage - 1))

  async function reloadPages() {
    if (list.state === 'new' || list.state === 'failed') list.state = 'loading'
    const top = await loadPages([], 1, 1)
    if (!top) return false
    if (nextPage <= 2 || isEnd(top.answer, top.pageNum, top.rows.length)) show([], top)
    else await reloadFurtherPages(top)
    return top.rows.length > 0
  }

  /** Shows the new page 1, `top`. Then loads the two pages on the screen or, if the user is further up, pages 2 and 3. */
  async function reloadFurtherPages(top: LoadedPages) {
    const pageCount = nextPage - 1
    const oldTop = findOldRows(list.items, top.rows, 0, idOf)
    if (oldTop) {
      list.items = join(top.rows, list.items.slice(oldTop.end))
      hasOldRows = true
    }

    const last = Math.min(pageCount, oldTop ? Math.max(3, pageOnScreen()) : 3)
    const first = Math.max(2, last - 1)
    const start = (first - 1) * top.rows.length
    const onScreen = await loadPages(list.items.slice(0, start), first, last)
    if (!onScreen) return
    const old = findOldRows(list.items, onScreen.rows, start, idOf)
    if (!old && first > 2) return show([], top)

    const above = old && first > 2 ? list.items.slice(0, old.start) : top.rows
    // The rows further down are removed, unless the user is there, or has scrolled there meanwhile.
    const below = old && (options.keepsRows || pageOnScreen() > 3) ? list.items.slice(old.end) : []
    show(above, onScreen)
    if (list.state === 'end' || !below.length) return
    list.items = join(list.items, below)
    if (isEnd(onScreen.answer, onScreen.pageNum, list.items.length)) list.state = 'end'
    nextPage = pageCount + 1
    hasOldRows = true
  }

  // When the page closes, ignore all answers: no load has the number NaN.
  if (getCurrentScope()) onScopeDispose(() => (latest = NaN))
  return list
}
