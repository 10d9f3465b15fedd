import { computed, shallowRef } from 'vue'
import { findBookUnitWordGroup, selectNowGroup, type NowGroupPosition, type WordLevel } from '@/api/wordGroupRecord'
import { begunLevel, PAGE_SIZE } from '../levels'
import { cutIntoPages, levelAt, levelPage, pagesToReload, readPosition, type LevelPage } from './position'

/** 'overtaken': something newer was asked for meanwhile, and this answer changed nothing. */
export type LoadEnd = 'done' | 'failed' | 'overtaken'

/** The levels of one book, and where the child is among them. */
export function useLevels() {
  /** In book order. */
  const pages = shallowRef<LevelPage[]>([])
  const current = shallowRef<WordLevel>()
  let bookId = 0
  let position: NowGroupPosition | undefined
  /** The level begun last when the server was asked where the child is. */
  let begunBefore = begunLevel.value
  let generation = 0

  /** The level before each one in the book, by the later one's `groupId`. */
  const previousLevels = computed(() => {
    const levels = pages.value.flatMap(({ list }) => list)
    return new Map(levels.map((level, index) => [level.groupId, levels[index - 1]]))
  })

  function clear() {
    generation++
    pages.value = []
    current.value = undefined
    position = undefined
  }

  async function untilOvertaken(work: (overtaken: () => boolean) => Promise<void>): Promise<LoadEnd> {
    const mine = ++generation
    const overtaken = () => mine !== generation
    try {
      await work(overtaken)
      return overtaken() ? 'overtaken' : 'done'
    } catch (error) {
      if (overtaken()) return 'overtaken'
      console.error('the levels could not be loaded', error)
      return 'failed'
    }
  }

  async function askPosition() {
    begunBefore = begunLevel.value
    return readPosition(await selectNowGroup({ bookId, pageNum: PAGE_SIZE }))
  }

  function moveTo(now: NowGroupPosition) {
    position = now
    if (begunLevel.value === begunBefore) begunLevel.value = undefined
    current.value = levelAt(pages.value, now)
    if (!current.value) throw new Error('the current level is not among the levels')
  }

  /** Where the child is, whatever they have merely tapped: at the level begun last, else where the server told. */
  function reached() {
    const begun = Number(begunLevel.value?.groupId)
    const levels = pages.value.flatMap(({ list }) => list)
    return levels.find(({ groupId }) => groupId === begun) ?? (position && levelAt(pages.value, position))
  }

  /** Loads a whole book. The levels of another one go at once, those of this one when their successors are there. */
  function loadAllGroupsByOnLoad(book: number) {
    if (book !== bookId) clear()
    bookId = book
    return untilOvertaken(async (overtaken) => {
      const [levels, now] = await Promise.allSettled([findBookUnitWordGroup({ bookId, pageSize: 9999, pageNum: 1 }), askPosition()])
      if (overtaken()) return
      if (levels.status === 'rejected') throw levels.reason
      pages.value = cutIntoPages(levels.value?.list ?? [])
      // A book without levels has no position either.
      if (!pages.value.length) return
      if (now.status === 'rejected') throw now.reason
      moveTo(now.value)
    })
  }

  /** A page that does not come stays as it was. */
  async function refreshSinglePage(pageNum: number, overtaken: () => boolean) {
    try {
      const { list } = await findBookUnitWordGroup({ bookId, pageSize: PAGE_SIZE, pageNum })
      if (overtaken() || !list.length) return
      pages.value = pages.value.map((page) => (page.pageNum === pageNum ? levelPage(pageNum, list) : page))
    } catch (error) {
      console.error(`page ${pageNum} of the levels could not be loaded`, error)
    }
  }

  /** Asks again only for what may have changed since. */
  function syncByOnShow() {
    return untilOvertaken(async (overtaken) => {
      const now = await askPosition()
      for (const pageNum of pagesToReload(position, now)) {
        if (overtaken()) return
        await refreshSinglePage(pageNum, overtaken)
      }
      if (!overtaken()) moveTo(now)
    })
  }

  return { pages, current, reached, previousLevels, clear, loadAllGroupsByOnLoad, syncByOnShow }
}
