import type { Lifetime } from '@/phone/lifetime'
import { COUNTDOWN_DURATION, MAX_TIME_AWAY, TIME_TO_ANSWER } from './rules'

/** Extra time for a message that is still on its way. */
const GRACE_PERIOD = 5000
/**
 * After this time since the start of the question, the opponent gets no more extra time: it is enough for one who is a whole question
 * behind, and was in another app meanwhile.
 */
const MAX_ANSWER_WAIT = 2 * TIME_TO_ANSWER + MAX_TIME_AWAY
/** How long reconnecting may take after this phone's own connection has broken. */
const MAX_RECONNECT_TIME = 10000
/** If a timer fires later than planned by more than this, the page was suspended meanwhile. */
const MAX_TIMER_DELAY = 1000

/**
 * Calls `onTimeout` when the opponent, a person, has not answered in time, or has not returned from another app in time. While
 * this page is hidden, suspended or offline it can't receive their messages, so it extends the deadlines afterwards.
 */
export function watchOpponent(life: Lifetime, onTimeout: () => void) {
  let questionStartedAt = Infinity
  let answerDeadline = Infinity
  let returnDeadline = Infinity
  let isPageVisible = true
  let timer: ReturnType<typeof setTimeout> | undefined

  function restartTimer() {
    clearTimeout(timer)
    const deadline = returnDeadline < Infinity ? returnDeadline : answerDeadline
    if (!isPageVisible || deadline === Infinity) return
    timer = life.after(deadline - Date.now(), () => (Date.now() - deadline < MAX_TIMER_DELAY ? onTimeout() : extendDeadlines(GRACE_PERIOD)))
  }

  /** Moves the deadlines to at least `ms` from now. */
  function extendDeadlines(ms: number) {
    answerDeadline = Math.max(answerDeadline, Date.now() + ms)
    returnDeadline = Math.max(returnDeadline, Date.now() + ms)
    restartTimer()
  }

  /** Gives the opponent time for the countdown and the whole question: after an interruption they may be that far behind. */
  function allowWholeQuestion() {
    const end = Date.now() + COUNTDOWN_DURATION + TIME_TO_ANSWER + GRACE_PERIOD
    answerDeadline = Math.max(answerDeadline, Math.min(end, questionStartedAt + MAX_ANSWER_WAIT))
    extendDeadlines(GRACE_PERIOD)
  }

  return {
    questionStarted() {
      questionStartedAt = Date.now()
      answerDeadline = questionStartedAt + TIME_TO_ANSWER + GRACE_PERIOD
      restartTimer()
    },
    opponentAnswered() {
      answerDeadline = Infinity
      restartTimer()
    },
    opponentLeftApp() {
      returnDeadline = Date.now() + MAX_TIME_AWAY
      restartTimer()
    },
    opponentReturned() {
      returnDeadline = Infinity
      allowWholeQuestion()
    },
    /** Call it when this phone's own connection opens or breaks. */
    connectionChanged: (isConnected: boolean) => (isConnected ? allowWholeQuestion() : extendDeadlines(MAX_RECONNECT_TIME)),
    /** Call it when this page is shown or hidden. */
    visibilityChanged(isVisible: boolean) {
      isPageVisible = isVisible
      extendDeadlines(GRACE_PERIOD)
    },
  }
}
