import { shallowRef, type Ref } from 'vue'
import { selectUnitTestStatusByUpUnitId, type UnitName, type WordLevel } from '@/api/wordGroupRecord'
import { getOssImageUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { hideLoading, showLoading } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { openWithWords } from '@/shared/study/storedWords'
import { storeForParent } from '@/store/parentData'
import { buildLevelUrl, fetchLevelWords, levelCodeOf, needsUnitTest, startLevel, type LevelPosition } from '../levels'
import { canPassLevel } from './gate'
import type { LevelPage } from './position'

const START_SOUND = getOssImageUrl('images/tanchuan/xxl1.mp3')

interface LevelMap {
  pages: Ref<LevelPage[]>
  current: Ref<WordLevel | undefined>
  previousLevels: Ref<Map<number, WordLevel | undefined>>
}

/** Handles a tap on a level: starts it, or names the unit test that must be passed first. A tap on a locked level does nothing. */
export function useLevelStart({ pages, current, previousLevels }: LevelMap, playSound: (address: string) => void) {
  const page = usePage()
  /** The unit whose test has to be passed before the tapped level. The page shows a popup for it. */
  const unitToTest = shallowRef<UnitName>()
  /** The tapped level, if the child has finished it before. The page shows the ways to study it again. */
  const finishedLevel = shallowRef<WordLevel>()

  function storePosition({ bookId, groupId, pageNum = 1 }: WordLevel) {
    const { list } = pages.value[pageNum - 1]!
    const index = list.findIndex((level) => level.groupId === groupId) + 1
    storeForParent('currentlevel', { bookid: bookId, pageNum, index, pageTotal: list.length } satisfies LevelPosition)
  }

  page.onHide(hideLoading)

  /** Ignores taps while a level is being started. */
  const onLevelClick = useSubmitOnce(async (level: WordLevel) => {
    showLoading('加载中')
    try {
      await start(level)
    } finally {
      hideLoading()
    }
  })

  async function start(level: WordLevel) {
    const previous = previousLevels.value.get(level.groupId)
    if (previous && needsUnitTest(level, previous)) {
      const unit = await selectUnitTestStatusByUpUnitId({ bookId: level.bookId, unitId: level.unitId })
      // Without an answer, it is the unit of the previous level.
      if (page.onTop.value) unitToTest.value = unit ?? { unitId: previous.unitId, unitName: '' }
      return
    }
    storePosition(level)
    if (!canPassLevel(level, previous, level.groupId === current.value?.groupId)) return
    current.value = level
    playSound(START_SOUND)
    if (level.isFinish === 1) finishedLevel.value = level
    else await study(level)
  }

  async function study(level: WordLevel) {
    const words = await fetchLevelWords(level)
    if (!page.onTop.value) return
    await startLevel(level)
    await openWithWords(page, 'open', buildLevelUrl('/pkg-study/analysis/index', level, levelCodeOf(level)), words)
  }

  return { unitToTest, finishedLevel, onLevelClick }
}
