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

/** The coins that a finished game brings. */
const GAME_COINS = 6

const GAMES = { 5: '语音消消乐提交', 6: '单词消消乐提交' }

/** A word game on the level whose words wait in storage: its time and its result. */
export function useLevelGame(source: NonNullable<StudySubmit['source']>, onAccepted?: () => void) {
  const page = usePage()
  page.needsStoredData = true
  const session = readStoredWords()
  const words = session?.wordPronunciationVoList ?? []
  const { bookId } = readCurrentBook()
  /** Both are left out of what is sent when the phone doesn't know them. Another book may have been chosen since the level began. */
  const ids = { bookId: (bookId && (session?.bookId ?? bookId)) as Id, groupId: session?.groupId as Id }

  let useTime = 0
  let ticking: ReturnType<typeof setInterval> | undefined
  const game = reactive({
    reward: undefined as number | undefined,
    isOver: false,
    finish,
  })
  const submission = useHandIn(gameSubmit, GAMES[source], {
    onAccepted({ trueNUm }) {
      game.reward = trueNUm
      onAccepted?.()
    },
  })

  page.onShow(() => {
    if (!game.isOver) ticking = page.every(1000, () => useTime++)
  })
  page.onHide(() => {
    clearInterval(ticking)
    hideToast()
  })

  /** The last card is done: the time stands still, and the game is handed in. Its coins may be those of the first game of a day. */
  function finish(isDoneToday?: Question<boolean>) {
    if (game.isOver) return
    game.isOver = true
    clearInterval(ticking)
    const work = { ...ids, unitId: session?.unitId as Id, star: null, useTime, finishTime: dayjs().format('YYYY-MM-DD HH:mm:ss') }
    const compose = (isPaid?: boolean) => ({ ...work, trueNUm: isPaid ? 0 : GAME_COINS, source, reviewId: null })
    void submission.finish(compose, { question: isDoneToday })
  }

  return { words, ids, game, submission }
}
