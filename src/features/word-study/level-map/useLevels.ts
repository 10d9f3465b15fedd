import { computed, shallowRef } from 'vue'
import { findBookUnitWordGroup, selectNowGroup, type NowGroupPosition, type WordLevel } from '@/api/wordGroupRecord'
import { PAGE_SIZE, startedLevel } from '../levels'
import { divideIntoPages, levelAt, pagesToReload, readPosition, toLevelPage, type LevelPage } from './position'

/** 'superseded': a newer load has begun meanwhile, so the answer to this one was ignored. */
export type LoadResult = 'done' | 'failed' | 'superseded'

/** Loads the levels of a book, and the child's position. */
export function useLevels() {
  /** In book order. */
  const pages = shallowRef<LevelPage[]>([])
  /** The highlighted level: the child's position, or a level that they have tapped since. */
  const current = shallowRef<WordLevel>()
  let bookId = 0
  let position: NowGroupPosition | undefined
  /** The value of `startedLevel` when the position was last requested. */
  let startedBeforeRequest = startedLevel.value
  /** Counts the loads, to ignore the answer to an earlier one. */
  let loadCount = 0

  /** For the `groupId` of each level: the level before it in the book. */
  const previousLevels = computed(() => {
    const levels = pages.value.flatMap(({ list }) => list)
    return new Map(levels.map((level, index) => [level.groupId, levels[index - 1]]))
  })

  function clear() {
    loadCount++
    pages.value = []
    current.value = undefined
    position = undefined
  }

  /** Runs `load`, which must check `isSuperseded` after each request. */
  async function runLoad(load: (isSuperseded: () => boolean) => Promise<void>): Promise<LoadResult> {
    const loadId = ++loadCount
    const isSuperseded = () => loadId !== loadCount
    try {
      await load(isSuperseded)
      return isSuperseded() ? 'superseded' : 'done'
    } catch (error) {
      if (isSuperseded()) return 'superseded'
      console.error('the levels could not be loaded', error)
      return 'failed'
    }
  }

  async function fetchPosition() {
    startedBeforeRequest = startedLevel.value
    return readPosition(await selectNowGroup({ bookId, pageNum: PAGE_SIZE }))
  }

  function setPosition(now: NowGroupPosition) {
    position = now
    // If the child has started a level since the request, that level is newer than the server's position, and stays.
    if (startedLevel.value === startedBeforeRequest) startedLevel.value = undefined
    current.value = levelAt(pages.value, now)
    if (!current.value) throw new Error('the current level is not among the levels')
  }

  /**
   * Returns the level that the child has reached: the level started last, or else the one that the server names. This may differ from
   * `current`, which also changes when the child only taps a level.
   */
  function findReachedLevel() {
    const startedId = Number(startedLevel.value?.groupId)
    const levels = pages.value.flatMap(({ list }) => list)
    return levels.find(({ groupId }) => groupId === startedId) ?? (position && levelAt(pages.value, position))
  }

  /** Loads all levels of a book. Those of another book disappear at once; those of the same book stay until the new ones are here. */
  function loadAllGroupsByOnLoad(book: number) {
    if (book !== bookId) clear()
    bookId = book
    return runLoad(async (isSuperseded) => {
      const [levels, now] = await Promise.allSettled([findBookUnitWordGroup({ bookId, pageSize: 9999, pageNum: 1 }), fetchPosition()])
      if (isSuperseded()) return
      if (levels.status === 'rejected') throw levels.reason
      pages.value = divideIntoPages(levels.value?.list ?? [])
      // Without levels, it doesn't matter if the position has failed to load.
      if (!pages.value.length) return
      if (now.status === 'rejected') throw now.reason
      setPosition(now.value)
    })
  }

  /** Loads the levels of one page again. If that fails, the old ones stay. */
  async function refreshSinglePage(pageNum: number, isSuperseded: () => boolean) {
    try {
      const { list } = await findBookUnitWordGroup({ bookId, pageSize: PAGE_SIZE, pageNum })
      if (isSuperseded() || !list.length) return
      pages.value = pages.value.map((page) => (page.pageNum === pageNum ? toLevelPage(pageNum, list) : page))
    } catch (error) {
      console.error(`page ${pageNum} of the levels could not be loaded`, error)
    }
  }

  /** Updates the position, and the pages of levels that may have changed. */
  function syncByOnShow() {
    return runLoad(async (isSuperseded) => {
      const now = await fetchPosition()
      for (const pageNum of pagesToReload(position, now)) {
        if (isSuperseded()) return
        await refreshSinglePage(pageNum, isSuperseded)
      }
      if (!isSuperseded()) setPosition(now)
    })
  }

  return { pages, current, findReachedLevel, previousLevels, clear, loadAllGroupsByOnLoad, syncByOnShow }
}
