import { reactive, readonly } from 'vue'
import type { PkAnswerRecord } from '@/api/pk'
import type { PkProgress, PkScoreData } from '@/api/pkSocket'
import { Lifetime } from '@/phone/lifetime'
import { ROBOT, type PkMatchData, type PkQuestion } from '@/store/pkMatch'
import { waitForOpponent } from './patience'
import { COUNTDOWN, isRight, personRow, robotRow, tappedRow, TIME_TO_ANSWER, timedOutRow, type Asked } from './rules'

export const SECONDS_TO_ANSWER = TIME_TO_ANSWER / 1000
const LONGEST_START_SOUND = 5000
/** The right option stays so long, and the next question shows so long before its clock starts. */
const PAUSE = 500
const ROBOTS_SLOWEST = 5000
const FLASH_TIMES = { myPoints: 2000, opponentPoints: 2000, combo: 1000, lastBanner: 1000 }

/** countdown → asking → answered → turning → asking … → answered → ended */
type Step = 'countdown' | 'asking' | 'answered' | 'turning' | 'ended'

export interface ContestSounds {
  /** Settles when the sound is over. */
  start: () => Promise<unknown>
  word: (question: PkQuestion) => void
  right: () => void
  wrong: () => void
  music: () => void
  stopMusic: () => void
  stopAll: () => void
}

interface ContestListener {
  answered: (score: PkScoreData) => void
  /** The opponent's answer, or return, is overdue. */
  opponentSilent: () => void
  ended: (mine: PkAnswerRecord[], opponents: PkAnswerRecord[]) => void
}

type Timer = ReturnType<typeof setTimeout> | undefined

/** The questions of one match, from the countdown to the last answer. It knows neither screen nor socket. */
export function startContest(match: PkMatchData, sounds: ContestSounds, on: ContestListener) {
  const { opponent, questions, pkAnswerItemVOS } = match
  const life = new Lifetime()
  const patience = waitForOpponent(life, on.opponentSilent)
  const mode = opponent?.model
  const againstRobot = opponent?.playerType === ROBOT
  const myQuestionScores: PkAnswerRecord[] = []
  const opponentQuestionScores: PkAnswerRecord[] = []
  /** What the opponent has said to each question. They may be ahead of this page. */
  const told: PkProgress[] = []
  const state = reactive({
    step: 'countdown' as Step,
    countdownNum: COUNTDOWN / 1000,
    currentQuestionIndex: 0,
    questionTimer: SECONDS_TO_ANSWER,
    selectedIndex: -1,
    isAnswered: false,
    opponentAnswered: false,
    myScore: 0,
    opponentScore: 0,
    comboCount: 0,
    /** What shows for a moment, with its figure; 0 while it does not. */
    flashes: { myPoints: 0, opponentPoints: 0, combo: 0, lastBanner: 0 },
  })
  /** When the present question's clock has started. */
  let questionStartTime = Infinity
  let clock: Timer
  let robotTimer: Timer
  const flashTimers: Record<string, Timer> = {}

  const question = () => questions[state.currentQuestionIndex]!
  const isLast = () => state.currentQuestionIndex === questions.length - 1
  const robotsPick = () => {
    const answer = pkAnswerItemVOS?.[state.currentQuestionIndex]?.answer
    return answer ? question().paraphraseVoList?.find(({ paraphrase }) => paraphrase === answer) : undefined
  }
  const costTime = () => Math.max(Date.now() - questionStartTime, 0)
  const asked = (): Asked => ({ question: question(), questionNo: state.currentQuestionIndex + 1, mode, costTime: costTime() })

  function flash(name: keyof typeof FLASH_TIMES, figure: number) {
    if (!figure) return
    clearTimeout(flashTimers[name])
    state.flashes[name] = figure
    flashTimers[name] = life.after(FLASH_TIMES[name], () => (state.flashes[name] = 0))
  }

  async function startCountdownWithAudio() {
    const startSound = Promise.race([sounds.start(), life.pause(LONGEST_START_SOUND)])
    for (; state.countdownNum > 0; state.countdownNum--) await life.pause(1000)
    await startSound
    if (!life.alive) return
    if (!questions.length) return end()
    if (isLast()) announceLast()
    ask()
  }

  function announceLast() {
    flash('lastBanner', 1)
    sounds.music()
  }

  function ask() {
    state.step = 'asking'
    state.questionTimer = SECONDS_TO_ANSWER
    questionStartTime = Date.now()
    if (mode !== 1) sounds.word(question())
    clock = life.every(1000, () => setClock(state.questionTimer - 1))
    if (!againstRobot && !state.opponentAnswered) patience.asked()
    if (againstRobot && robotsPick()) robotTimer = life.after(Math.floor(Math.random() * ROBOTS_SLOWEST), handleBotAnswer)
  }

  /** Some phones stop all timers in the background: the clock shows no more than what is left. */
  function setClock(seconds: number) {
    state.questionTimer = Math.max(Math.min(seconds, SECONDS_TO_ANSWER - Math.floor(costTime() / 1000)), 0)
    if (state.questionTimer || state.isAnswered) return
    clearInterval(clock)
    state.comboCount = 0
    if (!againstRobot) sounds.wrong()
    takeMine(timedOutRow(asked()))
  }

  function handleOptionClick(index: number) {
    if (!life.alive || state.step !== 'asking' || state.isAnswered) return
    const option = question().paraphraseVoList?.[index]
    state.selectedIndex = index
    state.comboCount = isRight(option) ? state.comboCount + 1 : 0
    if (state.comboCount >= 2) flash('combo', state.comboCount)
    if (isRight(option)) sounds.right()
    else sounds.wrong()
    takeMine(tappedRow(asked(), option))
  }

  function takeMine(row: PkAnswerRecord) {
    state.isAnswered = true
    state.myScore += row.score
    myQuestionScores.push(row)
    flash('myPoints', row.score)
    const { myScore: score, comboCount: combo, currentQuestionIndex } = state
    on.answered({ wordId: row.wordId, score, addScore: row.score, combo, questionNo: currentQuestionIndex + 1 })
    // A robot without a usable answer is wrong, or the question would never end.
    if (againstRobot && !robotsPick()) handleBotAnswer()
    else checkBothAnswered()
  }

  function handleBotAnswer() {
    const row = robotRow(asked(), robotsPick())
    takeOpponents(row, state.opponentScore + row.score)
  }

  function takeOpponentsAnswer(progress: PkProgress) {
    const place = questions.findIndex(({ wordId }, index) => wordId === progress.wordId && !told[index])
    if (!life.alive || place < 0) return
    told[place] = progress
    if (place > state.currentQuestionIndex) {
      // Whoever is ahead has answered the present question, too. Was that lost with a connection, the totals still tell its points.
      const score = progress.score - progress.addScore
      told[state.currentQuestionIndex] ??= { wordId: question().wordId, score, addScore: score - state.opponentScore }
    }
    takeTold()
  }

  /** An answer counts as soon as its question shows. */
  function takeTold() {
    const progress = told[state.currentQuestionIndex]
    if (progress && !state.opponentAnswered) takeOpponents(personRow(asked(), progress), progress.score)
  }

  function takeOpponents(row: PkAnswerRecord, total: number) {
    state.opponentAnswered = true
    state.opponentScore = total
    opponentQuestionScores.push(row)
    flash('opponentPoints', row.score)
    patience.answered()
    checkBothAnswered()
  }

  function checkBothAnswered() {
    if (!state.isAnswered || !state.opponentAnswered) return
    stopClocks()
    state.step = 'answered'
    state.questionTimer = 0
    life.after(PAUSE, () => (isLast() ? end() : nextQuestion()))
  }

  function nextQuestion() {
    Object.assign(state, { step: 'turning', selectedIndex: -1, isAnswered: false, opponentAnswered: false })
    state.currentQuestionIndex++
    questionStartTime = Infinity
    if (isLast()) announceLast()
    takeTold()
    life.after(PAUSE, ask)
  }

  function end() {
    state.step = 'ended'
    sounds.stopMusic()
    on.ended(myQuestionScores, opponentQuestionScores)
  }

  function stopClocks() {
    clearInterval(clock)
    clearTimeout(robotTimer)
  }

  /** For good: the screen keeps what it shows, and nothing counts any more. */
  function halt() {
    life.end()
    sounds.stopAll()
    state.countdownNum = 0
    state.flashes = { myPoints: 0, opponentPoints: 0, combo: 0, lastBanner: 0 }
  }

  /** The page shows again. */
  function resume() {
    patience.listen(true)
    if (life.alive && state.step === 'asking') setClock(state.questionTimer)
  }

  void startCountdownWithAudio()
  return {
    match,
    state: readonly(state),
    mode,
    questions,
    againstRobot,
    patience,
    handleOptionClick,
    takeOpponentsAnswer,
    stopClocks,
    halt,
    resume,
  }
}

export type Contest = ReturnType<typeof startContest>
