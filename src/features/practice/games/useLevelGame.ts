import dayjs from 'dayjs'
import { reactive } from 'vue'
import type { Id } from '@/api/records'
import { gameSubmit, type StudySubmit } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { hideToast } from '@/phone/screen'
import { readCurrentBook } from '@/shared/study/currentBook'
import { readStoredWords } from '@/shared/study/storedWords'

/** The coins that a finished game brings. */
export const GAME_COINS = 6

/** A word game on the level whose words wait in storage: its time and its result. */
export function useLevelGame(source: NonNullable<StudySubmit['source']>) {
  const page = usePage()
  const session = readStoredWords()
  const words = session?.wordPronunciationVoList ?? []
  /** Both are left out of what is sent when the phone doesn't know them. */
  const ids = { bookId: readCurrentBook().bookId as Id, groupId: session?.groupId as Id }

  let useTime = 0
  let ticking: ReturnType<typeof setInterval> | undefined
  const game = reactive({
    /** The result is stored, and brought so many coins. */
    reward: undefined as number | undefined,
    isOver: false,
    end,
    gameSubmits,
  })

  page.onShow(() => {
    if (!game.isOver) ticking = page.every(1000, () => useTime++)
  })
  page.onHide(() => {
    clearInterval(ticking)
    hideToast()
  })

  /** The last card is done: the time stands still. */
  function end() {
    game.isOver = true
    clearInterval(ticking)
  }

  async function gameSubmits(coins: number) {
    await gameSubmit({
      ...ids,
      unitId: session?.unitId as Id,
      star: null,
      useTime,
      trueNUm: coins,
      finishTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
      source,
      reviewId: null,
    })
    game.reward = coins
  }

  return { words, ids, game }
}
