import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'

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

interface PagedListOptions {
  /** Rows of a full page. Where the server counts neither rows nor pages, a full page promises another. */
  pageSize?: number
  /** The list's own rule for its last page, in place of `isLastPage`. */
  isLast?: (answer: PageAnswer<unknown>, pageNum: number) => boolean
  /** A reload that fails leaves the rows standing. */
  keepsRows?: boolean
  /** One request at a time: a reload waits for the one that is out, whose answer is dropped. */
  inTurn?: boolean
  /** The server's refusal has been told to the user; this says or logs more. */
  onError?: (error: unknown) => void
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

/**
 * A list that loads page by page. `load` gets the number of the page, from 1.
 *
 * `reload` begins anew and wins over whatever is loading; the old rows stay until the new ones are
 * there. `restart` takes them away at once, for another tab or filter. `more` asks for the next
 * page, or again for one that failed, and does nothing while a page is loading or at the end.
 */
export function usePagedList<Item>(load: (page: { pageNum: number }) => Promise<Answer<Item>>, options: PagedListOptions = {}) {
  let pageNum = 1
  let run = 0
  let underWay: Promise<unknown> | undefined

  const list = shallowReactive({
    items: [] as Item[],
    state: 'new' as ListState,
    /** All rows as the server counts them, 0 while unknown. */
    total: 0,
    reload: () => fetch(true),
    restart() {
      list.clear()
      return fetch(true)
    },
    /** Gives whether rows were added. */
    async more() {
      return list.state === 'loading' || list.state === 'end' || list.state === 'empty' ? false : fetch(false)
    },
    /** An empty list that has not been asked for; an answer on its way is dropped. */
    clear() {
      run++
      pageNum = 1
      Object.assign(list, { items: [], total: 0, state: 'new' })
    },
    /** Goes on from rows that another page has loaded. */
    resume(from: { items: Item[]; nextPage: number; total?: number; ended?: boolean }) {
      run++
      pageNum = from.nextPage
      Object.assign(list, { items: from.items, total: from.total ?? 0, state: from.ended ? 'end' : 'more' })
    },
    get nextPage() {
      return pageNum
    },
  })

  async function ask() {
    const answer = (underWay = load({ pageNum }))
    try {
      return await answer
    } finally {
      underWay = undefined
    }
  }

  async function fetch(anew: boolean): Promise<boolean> {
    const mine = ++run
    if (anew) pageNum = 1
    const first = pageNum === 1
    list.state = 'loading'
    try {
      if (options.inTurn && underWay) await underWay.catch(() => {})
      if (mine !== run) return false
      const data = await ask()
      if (mine !== run) return false
      const answer: PageAnswer<Item> = Array.isArray(data) ? { list: data } : (data ?? {})
      const rows = Array.isArray(answer.list) ? answer.list : []
      const answered = positive(answer.pageNum) || pageNum
      list.items = first ? rows : [...list.items, ...rows]
      list.total = positive(answer.total)
      list.state = !list.items.length
        ? 'empty'
        : (options.isLast?.(answer, answered) ?? isLastPage({ ...answer, list: rows }, answered, list.items.length, options.pageSize))
          ? 'end'
          : 'more'
      pageNum = answered + 1
      return rows.length > 0
    } catch (error) {
      if (mine !== run) return false
      // Rows that stayed for the time of a reload may belong to another choice.
      if (first && !options.keepsRows) list.items = []
      list.state = 'failed'
      options.onError?.(error)
      return false
    }
  }

  if (getCurrentScope()) onScopeDispose(() => run++)
  return list
}
