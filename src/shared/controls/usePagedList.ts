import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import { tellFailure, type FailureOptions } from './failure'

/** What the list says under its rows: nothing yet, at work, more to come, or how it ended. */
export type ListState = 'new' | 'loading' | 'more' | 'end' | 'empty' | 'failed'

/** A page as the server gives it. It may leave out everything, also the rows. */
export interface PageAnswer<Item> {
  list?: Item[] | null
  pageNum?: number | null
  total?: number | null
  totalPage?: number | null
}

type Answer<Item> = PageAnswer<Item> | Item[] | null | undefined

interface PagedListOptions extends FailureOptions {
  /** Rows of a full page. Where the server counts neither rows nor pages, a full page promises another. */
  pageSize?: number
  /** The list's own rule for its last page, in place of `isLastPage`. */
  isLast?: (answer: PageAnswer<unknown>, pageNum: number) => boolean
  /** One request at a time: a reload waits for the one that is out, whose answer is dropped. */
  inTurn?: boolean
}

const positive = (value: unknown) => (Number(value) > 0 ? Number(value) : 0)

/** Whether the list ends with this page: by its pages, else by its rows; an empty page always ends it. */
export function isLastPage(answer: PageAnswer<unknown>, pageNum: number, rows: number, pageSize = 0) {
  const held = answer.list?.length ?? 0
  if (!held) return true
  if (positive(answer.totalPage)) return pageNum >= positive(answer.totalPage)
  if (positive(answer.total)) return rows >= positive(answer.total)
  return held < pageSize || !pageSize
}

function pageOf<Item>(data: Answer<Item>): PageAnswer<Item> & { list: Item[] } {
  const answer: PageAnswer<Item> = Array.isArray(data) ? { list: data } : (data ?? {})
  const list = answer.list ?? []
  if (!Array.isArray(list)) throw new TypeError('the answer holds no list')
  return { ...answer, list }
}

/**
 * A list that loads page by page. `load` gets the number of the page, from 1.
 *
 * `reload` brings up to date what is shown: all pages loaded so far stay until their successors are
 * there, and stay when none come. `restart` takes the rows away at once, for another tab or filter.
 * `more` asks for the next page, or again for one that failed, and does nothing at the end.
 */
export function usePagedList<Item>(load: (page: { pageNum: number }) => Promise<Answer<Item>>, options: PagedListOptions = {}) {
  let nextPage = 1
  let run = 0
  let underWay: Promise<unknown> | undefined
  let reloading: Promise<boolean> | undefined

  const list = shallowReactive({
    items: [] as Item[],
    state: 'new' as ListState,
    /** All rows as the server counts them, 0 while unknown. */
    total: 0,
    reload() {
      const mine = (reloading = fetch(1, Math.max(1, nextPage - 1)))
      return mine.finally(() => mine === reloading && (reloading = undefined))
    },
    restart() {
      list.clear()
      return fetch(1)
    },
    /** Gives whether rows were added. */
    async more() {
      if (reloading && list.state === 'more') await reloading
      return list.state === 'loading' || list.state === 'end' || list.state === 'empty' ? false : fetch(nextPage)
    },
    /** An empty list that has not been asked for; an answer on its way is dropped. */
    clear() {
      run++
      nextPage = 1
      reloading = undefined
      Object.assign(list, { items: [], total: 0, state: 'new' })
    },
    /** Goes on from rows that another page has loaded. */
    resume(from: { items: Item[]; nextPage: number; total?: number; ended?: boolean }) {
      run++
      nextPage = from.nextPage
      Object.assign(list, { items: from.items, total: from.total ?? 0, state: from.ended ? 'end' : 'more' })
    },
    get nextPage() {
      return nextPage
    },
  })

  async function ask(pageNum: number) {
    const answer = (underWay = load({ pageNum }))
    try {
      return await answer
    } finally {
      underWay = undefined
    }
  }

  /** Loads the pages from `first` to `last` and shows them together. */
  async function fetch(first: number, last = first): Promise<boolean> {
    const mine = ++run
    const known = list.state
    const isSettled = known === 'more' || known === 'end' || known === 'empty'
    // Who looks at rows is not told of their reload.
    if (first > 1 || !isSettled) list.state = 'loading'
    try {
      if (options.inTurn && underWay) await underWay.catch(() => {})
      const rows: Item[] = []
      for (let pageNum = first; ; pageNum++) {
        if (mine !== run) return false
        const data = await ask(pageNum)
        if (mine !== run) return false
        const answer = pageOf(data)
        rows.push(...answer.list)
        if (pageNum < last && answer.list.length) continue

        const answered = positive(answer.pageNum) || pageNum
        list.items = first === 1 ? rows : [...list.items, ...rows]
        list.total = positive(answer.total)
        list.state = !list.items.length
          ? 'empty'
          : (options.isLast?.(answer, answered) ?? isLastPage(answer, answered, list.items.length, options.pageSize))
            ? 'end'
            : 'more'
        nextPage = answered + 1
        return rows.length > 0
      }
    } catch (error) {
      if (mine !== run) return false
      if (list.state === 'loading') list.state = 'failed'
      tellFailure(error, options)
      return false
    }
  }

  // Equal to nothing, not even to itself: no load goes on any more.
  if (getCurrentScope()) onScopeDispose(() => (run = NaN))
  return list
}
