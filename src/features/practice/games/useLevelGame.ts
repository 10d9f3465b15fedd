import dayjs from 'dayjs'
import { reactive } from 'vue'
import type { Id } from '@/api/records'
import { gameSubmit, type StudySubmit } from '@/api/wordGroupRecord'
import { usePage } from '@/phone/pages'
import { hideToast } from '@/phone/screen'
import type { Question } from '@/shared/errands/doneToday'
import { useHandIn } from '@/shared/errands/useHandIn'
import { readCurrentBook } from '@/shared/study/currentBook'
import { readStoredWords } from '@/shared/study/storedWords'

/** Coins for a finished game. */
const GAME_COINS = 6

/** By `source`, the name of the handed-in game in messages to the parent. */
const SUBMISSION_NAMES = { 5: '语音消消乐提交', 6: '单词消消乐提交' }

/** Runs a word game with the words of the stored level: measures the time and hands in the finished game. */
export function useLevelGame(source: NonNullable<StudySubmit['source']>, onAccepted?: () => void) {
  const page = usePage()
  page.needsStoredData = true
  const session = readStoredWords()
  const words = session?.wordPronunciationVoList ?? []
  const { bookId } = readCurrentBook()
  /**
   * Tell the server which level was played. `bookId` is the level's own book: the child may have chosen another one since. If no book is
   * chosen at all, `bookId` is undefined.
   */
  const ids = { bookId: (bookId && (session?.bookId ?? bookId)) as Id, groupId: session?.groupId as Id }

  let useTime = 0
  let timer: ReturnType<typeof setInterval> | undefined
  const game = reactive({
    /** Undefined until the server has accepted the game. */
    earnedCoins: undefined as number | undefined,
    isOver: false,
    finish,
  })
  const submission = useHandIn(gameSubmit, SUBMISSION_NAMES[source], {
    onAccepted({ trueNUm }) {
      game.earnedCoins = trueNUm
      onAccepted?.()
    },
  })

  page.onShow(() => {
    if (!game.isOver) timer = page.every(1000, () => useTime++)
  })
  page.onHide(() => {
    clearInterval(timer)
    hideToast()
  })

  /** Stops the time and hands in the game. With `isDoneToday`, only the level's first game of the day earns coins. */
  function finish(isDoneToday?: Question<boolean>) {
    if (game.isOver) return
    game.isOver = true
    clearInterval(timer)
    const work = { ...ids, unitId: session?.unitId as Id, star: null, useTime, finishTime: dayjs().format('YYYY-MM-DD HH:mm:ss') }
    const compose = (isPaid?: boolean) => ({ ...work, trueNUm: isPaid ? 0 : GAME_COINS, source, reviewId: null })
    void submission.finish(compose, { ask: isDoneToday })
  }

  return { words, ids, game, submission }
}
