import { onMounted, onScopeDispose, shallowRef } from 'vue'
import { findBookUnitWordGroup, type WordGroupSession, type WordLevel } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getStored } from '@/phone/storage'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { openWithWords } from '@/shared/study/storedWords'
import { storeForParent } from '@/store/parentData'
import {
  followingPosition,
  levelCode,
  levelUrl,
  needsUnitTest,
  PAGE_SIZE,
  readLevelPosition,
  studyHere,
  wordsOfLevel,
  type LevelIds,
} from '../levels'

/** The level that follows `finished`, whose place is stored under "currentlevel", and the way on to it. */
export function useNextLevel(finished?: LevelIds) {
  const page = usePage()
  const nextLevel = shallowRef<WordLevel>()
  let unitTestFirst = false
  let words: Promise<WordGroupSession> | undefined
  /** "wordrecall" belongs to whoever leaves the page with it; words that were only fetched ahead stay out of the way then. */
  let mayStoreAhead = true
  onScopeDispose(() => (mayStoreAhead = false))

  /** The words once fetched, or asked for again after a failure. */
  function wordsOf(level: WordLevel) {
    words ??= wordsOfLevel(level).catch((error: unknown) => {
      words = undefined
      throw error
    })
    return words
  }

  async function findBookUnitWordGroupData() {
    const position = readLevelPosition(getStored('currentlevel'))
    if (!position) return console.warn('[learning-complete-dialog] 无有效关卡分页上下文，跳过下一关查询')
    const { bookid: bookId, pageNum, index } = position
    // After the last place of a page the book goes on with the page that follows.
    const pageNums = index === PAGE_SIZE ? [pageNum, pageNum + 1] : [pageNum]
    const answers = await Promise.all(pageNums.map((number) => findBookUnitWordGroup({ bookId, pageSize: PAGE_SIZE, pageNum: number })))
    const levels = answers.flatMap(({ list }) => list ?? [])
    const next = levels[index]
    // A level that its address has opened left no place behind: the one stored is another's.
    const isElsewhere = finished?.groupId && Number(finished.groupId) !== Number(levels[index - 1]?.groupId)
    if (!next || isElsewhere) return console.info('没有下一关')
    unitTestFirst = needsUnitTest(next, levels[index - 1])
    nextLevel.value = next
    if (unitTestFirst) return
    const session = await wordsOf(next)
    if (mayStoreAhead) storeForParent('wordrecall', session)
  }

  onMounted(() => findBookUnitWordGroupData().catch((error: unknown) => console.warn('the next level could not be looked up', error)))

  const nextBtn = useSubmitOnce(async () => {
    const next = nextLevel.value
    if (!next) return
    if (unitTestFirst) {
      toast('请先完成单元测试哦~')
      await page.pause(1000)
      await page.replace('/unit-test/index')
      return
    }
    // The level's own words must be there before its page opens: without them the child stays here.
    const session = await wordsOf(next)
    const position = readLevelPosition(getStored('currentlevel'))
    if (!page.onTop.value || !position) return
    mayStoreAhead = false
    storeForParent('currentlevel', followingPosition(position))
    storeForParent('isnext', true)
    studyHere(next).catch(() => {})
    const route = next.isFinish === 1 ? '/pkg-study/wordrecall/index' : '/pkg-study/analysis/index'
    await openWithWords(page, 'replace', levelUrl(route, next, levelCode(next)), session)
  })

  return {
    nextLevel,
    nextBtn,
    /** From now on "wordrecall" is left alone, until `false`. */
    keepWords: (keep: boolean) => void (mayStoreAhead = !keep),
  }
}
