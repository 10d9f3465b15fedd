import type { Lifetime } from '@/phone/lifetime'
import { COUNTDOWN, LONGEST_AWAY, TIME_TO_ANSWER } from './rules'

/** In which news may still be on its way. */
const GRACE = 5000
/** Nobody waits longer than that for one answer, unless there may be news at any moment. */
const LONGEST_WAIT = 30000
/** A timer that is later than this shows that the page stood still. */
const LATE = 1000

/**
 * Waits for the person at the other end, and calls `onSilent` when they should have answered, or come back from
 * another app. That nothing was heard proves something only while the page could have heard it.
 */
export function waitForOpponent(life: Lifetime, onSilent: () => void) {
  let askedAt = Infinity
  let answerBy = Infinity
  let backBy = Infinity
  let isListening = true
  let timer: ReturnType<typeof setTimeout> | undefined

  function wind() {
    clearTimeout(timer)
    const due = backBy < Infinity ? backBy : answerBy
    if (!isListening || due === Infinity) return
    timer = life.after(due - Date.now(), () => (Date.now() - due < LATE ? onSilent() : allow(GRACE)))
  }

  /** Whatever is due, there is at least so much time left. */
  function allow(ms: number) {
    answerBy = Math.max(answerBy, Date.now() + ms)
    backBy = Math.max(backBy, Date.now() + ms)
    wind()
  }

  /** The two hear each other again, but the opponent may still have the whole question before them, and the countdown, too. */
  function reunite() {
    const end = Date.now() + COUNTDOWN + TIME_TO_ANSWER + GRACE
    answerBy = Math.max(answerBy, Math.min(end, askedAt + LONGEST_WAIT))
    allow(GRACE)
  }

  return {
    asked() {
      askedAt = Date.now()
      answerBy = askedAt + TIME_TO_ANSWER + GRACE
      wind()
    },
    answered() {
      answerBy = Infinity
      wind()
    },
    away() {
      backBy = Date.now() + LONGEST_AWAY
      wind()
    },
    back() {
      backBy = Infinity
      reunite()
    },
    /** The own connection is there again, or broke. Then it may need some tries to come back. */
    connection: (isThere: boolean) => (isThere ? reunite() : allow(LONGEST_AWAY)),
    /** Whether the own page shows. */
    listen(isShowing: boolean) {
      isListening = isShowing
      allow(GRACE)
    },
  }
}
