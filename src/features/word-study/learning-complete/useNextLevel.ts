import { onMounted, onScopeDispose, shallowRef } from 'vue'
import { findBookUnitWordGroup, type WordGroupSession, type WordLevel } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { openWithWords } from '@/shared/study/storedWords'
import { storeForParent } from '@/store/parentData'
import {
  buildLevelUrl,
  fetchLevelWords,
  levelCodeOf,
  needsUnitTest,
  nextPositionOf,
  PAGE_SIZE,
  readLevelPosition,
  startLevel,
  type LevelIds,
} from '../levels'

/** Finds the level after the one whose position is stored under "currentlevel", loads its words ahead, and opens it. */
export function useNextLevel(finished?: LevelIds) {
  const page = usePage()
  const nextLevel = shallowRef<WordLevel>()
  let isTestNeeded = false
  let nextWords: Promise<WordGroupSession> | undefined
  /**
   * Whether the next level's words may be stored under "wordrecall" as soon as they have loaded. False when another page opens, which
   * reads its own words there.
   */
  let canStoreAhead = true
  onScopeDispose(() => (canStoreAhead = false))

  /** Loads the words only once, but again after a failure. */
  function loadNextWords(level: WordLevel) {
    nextWords ??= fetchLevelWords(level).catch((error: unknown) => {
      nextWords = undefined
      throw error
    })
    return nextWords
  }

  async function findBookUnitWordGroupData() {
    const position = readLevelPosition(getStored('currentlevel'))
    if (!position) return console.warn('[learning-complete-dialog] 无有效关卡分页上下文，跳过下一关查询')
    const { bookid: bookId, pageNum, index } = position
    // The level after the last one of a page is on the next page.
    const pageNums = index === PAGE_SIZE ? [pageNum, pageNum + 1] : [pageNum]
    const answers = await Promise.all(pageNums.map((number) => findBookUnitWordGroup({ bookId, pageSize: PAGE_SIZE, pageNum: number })))
    const levels = answers.flatMap(({ list }) => list ?? [])
    const next = levels[index]
    // If a link has opened the finished level, the stored position belongs to another one.
    const isOtherLevel = finished?.groupId && Number(finished.groupId) !== Number(levels[index - 1]?.groupId)
    if (!next || isOtherLevel) return console.info('没有下一关')
    isTestNeeded = needsUnitTest(next, levels[index - 1])
    nextLevel.value = next
    if (isTestNeeded) return
    const session = await loadNextWords(next)
    if (canStoreAhead) storeForParent('wordrecall', session)
  }

  onMounted(() => findBookUnitWordGroupData().catch((error: unknown) => console.warn('the next level could not be looked up', error)))

  const nextBtn = useSubmitOnce(async () => {
    const next = nextLevel.value
    if (!next) return
    if (isTestNeeded) {
      toast('请先完成单元测试哦~')
      await page.pause(1000)
      await page.replace('/unit-test/index')
      return
    }
    // If the words can't be loaded, the child stays on this page.
    const session = await loadNextWords(next)
    const position = readLevelPosition(getStored('currentlevel'))
    if (!page.onTop.value || !position) return
    canStoreAhead = false
    storeForParent('currentlevel', nextPositionOf(position))
    storeForParent('isnext', true)
    startLevel(next).catch(() => {})
    const route = next.isFinish === 1 ? '/pkg-study/wordrecall/index' : '/pkg-study/analysis/index'
    await openWithWords(page, 'replace', buildLevelUrl(route, next, levelCodeOf(next)), session)
  })

  return {
    nextLevel,
    nextBtn,
    /** With `false`, the next level's words are not stored under "wordrecall" before the next level opens. */
    allowPreload: (isAllowed: boolean) => void (canStoreAhead = isAllowed),
  }
}
