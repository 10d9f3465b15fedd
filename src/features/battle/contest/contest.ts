import { reactive, readonly } from 'vue'
import type { PkAnswerRecord } from '@/api/pk'
import type { PkProgress, PkScoreData } from '@/api/pkSocket'
import { Lifetime } from '@/phone/lifetime'
import { ROBOT, type PkMatchData, type PkMode, type PkQuestion } from '@/store/pkMatch'
import { watchOpponent } from './opponentWatch'
import { COUNTDOWN_DURATION, isRight, personRow, robotRow, tappedRow, TIME_TO_ANSWER, timedOutRow, type AnswerContext } from './rules'

export const SECONDS_TO_ANSWER = TIME_TO_ANSWER / 1000
const START_SOUND_TIMEOUT = 5000
/** The pause after both players have answered, and the one between showing the next question and starting its clock. */
const QUESTION_PAUSE = 500
const MAX_ROBOT_DELAY = 5000
const FLASH_DURATIONS = { myPoints: 2000, opponentPoints: 2000, combo: 1000, lastBanner: 1000 }

/**
 * "asking": the question's clock runs. "answered": both players have answered. "turning": the next question shows, but its clock has
 * not started. The order is countdown → asking → answered → turning → asking … → answered → ended.
 */
type Step = 'countdown' | 'asking' | 'answered' | 'turning' | 'ended'

export interface ContestSounds {
  /** Settles when the sound has ended. */
  start: () => Promise<unknown>
  word: (question: PkQuestion) => void
  right: () => void
  wrong: () => void
  music: () => void
  stopMusic: () => void
  stopAll: () => void
}

interface ContestListener {
  /** The learner has answered, or their time has run out. */
  answered: (score: PkScoreData) => void
  /** The opponent has not answered, or not returned from another app, in time. */
  opponentTimedOut: () => void
  ended: (ownAnswers: PkAnswerRecord[], opponentAnswers: PkAnswerRecord[]) => void
}

type Timer = ReturnType<typeof setTimeout> | undefined

/** Runs the questions of one match, from the countdown to the last answer. The caller connects it with the screen and the socket. */
export function startContest(match: PkMatchData, sounds: ContestSounds, on: ContestListener) {
  const { opponent, questions, pkAnswerItemVOS } = match
  const life = new Lifetime()
  const opponentWatch = watchOpponent(life, on.opponentTimedOut)
  // The app sends the mode as text, and some servers return it unchanged.
  const mode = Number(opponent?.model) as PkMode
  const isAgainstRobot = Number(opponent?.playerType) === ROBOT
  const myQuestionScores: PkAnswerRecord[] = []
  const opponentQuestionScores: PkAnswerRecord[] = []
  /** The answers received from an opponent who is a person, by question index. */
  const receivedAnswers: PkProgress[] = []
  const state = reactive({
    step: 'countdown' as Step,
    countdownNum: COUNTDOWN_DURATION / 1000,
    currentQuestionIndex: 0,
    questionTimer: SECONDS_TO_ANSWER,
    selectedIndex: -1,
    isAnswered: false,
    opponentAnswered: false,
    myScore: 0,
    opponentScore: 0,
    comboCount: 0,
    /** Numbers and banners that show for a moment. 0: hidden. */
    flashes: { myPoints: 0, opponentPoints: 0, combo: 0, lastBanner: 0 },
  })
  /** When the current question's clock started; Infinity before that. */
  let questionStartTime = Infinity
  let clock: Timer
  let robotTimer: Timer
  const flashTimers: Record<string, Timer> = {}

  const question = () => questions[state.currentQuestionIndex]!
  const isLast = () => state.currentQuestionIndex === questions.length - 1
  const findRobotOption = () => {
    const answer = pkAnswerItemVOS?.[state.currentQuestionIndex]?.answer
    return answer ? question().paraphraseVoList?.find(({ paraphrase }) => paraphrase === answer) : undefined
  }
  const costTime = () => Math.max(Date.now() - questionStartTime, 0)
  const answerContext = (): AnswerContext => ({
    question: question(),
    questionNo: state.currentQuestionIndex + 1,
    mode,
    costTime: costTime(),
  })

  function flash(name: keyof typeof FLASH_DURATIONS, value: number) {
    if (!value) return
    clearTimeout(flashTimers[name])
    state.flashes[name] = value
    flashTimers[name] = life.after(FLASH_DURATIONS[name], () => (state.flashes[name] = 0))
  }

  async function startCountdownWithAudio() {
    const startSound = Promise.race([sounds.start(), life.pause(START_SOUND_TIMEOUT)])
    for (; state.countdownNum > 0; state.countdownNum--) await life.pause(1000)
    await startSound
    if (!life.alive) return
    if (!questions.length) return end()
    if (isLast()) announceLastQuestion()
    startQuestion()
  }

  function announceLastQuestion() {
    flash('lastBanner', 1)
    sounds.music()
  }

  function startQuestion() {
    state.step = 'asking'
    state.questionTimer = SECONDS_TO_ANSWER
    questionStartTime = Date.now()
    if (mode !== 1) sounds.word(question())
    clock = life.every(1000, () => setClock(state.questionTimer - 1))
    if (!isAgainstRobot && !state.opponentAnswered) opponentWatch.questionStarted()
    if (isAgainstRobot && findRobotOption()) robotTimer = life.after(Math.floor(Math.random() * MAX_ROBOT_DELAY), handleBotAnswer)
  }

  /**
   * Sets the clock to `seconds`, but never to more than is left: some phones stop the timer in the background. At 0 the question
   * counts as unanswered.
   */
  function setClock(seconds: number) {
    state.questionTimer = Math.max(Math.min(seconds, SECONDS_TO_ANSWER - Math.floor(costTime() / 1000)), 0)
    if (state.questionTimer || state.isAnswered) return
    clearInterval(clock)
    state.comboCount = 0
    if (!isAgainstRobot) sounds.wrong()
    recordOwnAnswer(timedOutRow(answerContext()))
  }

  function handleOptionClick(index: number) {
    if (!life.alive || state.step !== 'asking' || state.isAnswered) return
    const option = question().paraphraseVoList?.[index]
    state.selectedIndex = index
    state.comboCount = isRight(option) ? state.comboCount + 1 : 0
    if (state.comboCount >= 2) flash('combo', state.comboCount)
    if (isRight(option)) sounds.right()
    else sounds.wrong()
    recordOwnAnswer(tappedRow(answerContext(), option))
  }

  function recordOwnAnswer(row: PkAnswerRecord) {
    state.isAnswered = true
    state.myScore += row.score
    myQuestionScores.push(row)
    flash('myPoints', row.score)
    const { myScore: score, comboCount: combo, currentQuestionIndex } = state
    on.answered({ wordId: row.wordId, score, addScore: row.score, combo, questionNo: currentQuestionIndex + 1 })
    // If the match data has no valid answer for the robot, it answers wrongly now. Otherwise the question would never end.
    if (isAgainstRobot && !findRobotOption()) handleBotAnswer()
    else checkBothAnswered()
  }

  function handleBotAnswer() {
    const row = robotRow(answerContext(), findRobotOption())
    recordOpponentAnswer(row, state.opponentScore + row.score)
  }

  /** Returns the index of the question that the opponent has answered, or -1 if its answer has been received already. */
  function findAnsweredIndex({ wordId }: PkProgress) {
    // The server may send the id as text in one message, and as a number in the other.
    const hasWord = (question: PkQuestion) => String(question.wordId) === String(wordId)
    if (questions.some(hasWord)) return questions.findIndex((question, index) => hasWord(question) && !receivedAnswers[index])
    // An unknown word belongs to the current question. The opponent can be at the next one only if both have answered this one.
    const index = state.step === 'answered' ? state.currentQuestionIndex + 1 : state.currentQuestionIndex
    return questions[index] && !receivedAnswers[index] ? index : -1
  }

  /** Handles an answer from an opponent who is a person. It may belong to a later question than the current one. */
  function receiveOpponentAnswer(progress: PkProgress) {
    const answeredIndex = findAnsweredIndex(progress)
    if (!life.alive || answeredIndex < 0) return
    receivedAnswers[answeredIndex] = progress
    if (answeredIndex > state.currentQuestionIndex) {
      // The opponent must have answered the current question, too. If that answer was lost, compute its points from the total scores.
      const score = progress.score - progress.addScore
      receivedAnswers[state.currentQuestionIndex] ??= { wordId: question().wordId, score, addScore: score - state.opponentScore }
    }
    applyReceivedAnswer()
  }

  /** Counts the opponent's answer to the current question, if it has been received. */
  function applyReceivedAnswer() {
    const progress = receivedAnswers[state.currentQuestionIndex]
    if (progress && !state.opponentAnswered) recordOpponentAnswer(personRow(answerContext(), progress), progress.score)
  }

  function recordOpponentAnswer(row: PkAnswerRecord, total: number) {
    state.opponentAnswered = true
    state.opponentScore = total
    opponentQuestionScores.push(row)
    flash('opponentPoints', row.score)
    opponentWatch.opponentAnswered()
    checkBothAnswered()
  }

  function checkBothAnswered() {
    if (!state.isAnswered || !state.opponentAnswered) return
    stopClocks()
    state.step = 'answered'
    state.questionTimer = 0
    life.after(QUESTION_PAUSE, () => (isLast() ? end() : nextQuestion()))
  }

  function nextQuestion() {
    Object.assign(state, { step: 'turning', selectedIndex: -1, isAnswered: false, opponentAnswered: false })
    state.currentQuestionIndex++
    questionStartTime = Infinity
    if (isLast()) announceLastQuestion()
    applyReceivedAnswer()
    life.after(QUESTION_PAUSE, startQuestion)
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

  /** Stops the contest for good. The screen keeps the current question, but further answers don't count. */
  function halt() {
    life.end()
    sounds.stopAll()
    state.countdownNum = 0
    state.flashes = { myPoints: 0, opponentPoints: 0, combo: 0, lastBanner: 0 }
  }

  /** Call it when the learner returns to the page. */
  function resume() {
    opponentWatch.visibilityChanged(true)
    if (life.alive && state.step === 'asking') setClock(state.questionTimer)
  }

  void startCountdownWithAudio()
  return {
    match,
    state: readonly(state),
    mode,
    questions,
    isAgainstRobot,
    opponentWatch,
    handleOptionClick,
    receiveOpponentAnswer,
    stopClocks,
    halt,
    resume,
  }
}

export type Contest = ReturnType<typeof startContest>
