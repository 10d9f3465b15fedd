import { computed, shallowRef } from 'vue'
import { cleanRoom, getRoomBattleDetail, submitPk, type PkAnswerRecord } from '@/api/pk'
import { PkMessageCode as Code, type PkClientMessage, type PkProgress } from '@/api/pkSocket'
import type { Page } from '@/phone/pages'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { useHandIn } from '@/shared/errands/useHandIn'
import { isBattleRunning, storeGameStauts, usePkStore } from '@/store/pk'
import { PERSON, type PkMatchData } from '@/store/pkMatch'
import { createFrameHandler, getLearner, roomFrame } from '../socket/protocol'
import { startContest, type Contest, type ContestSounds } from './contest'
import { enterRoom } from './room'
import { MAX_TIME_AWAY } from './rules'

export interface BattleQuery {
  /** "pk": a battle between classmates, in an invite room. Any other value: a quick battle. */
  pkModal?: string
  model?: string
  /** In a battle between classmates: the room that the learner joins as a guest. Without it, the learner opens a room. */
  roomNo?: string
}

/**
 * After the learner's return to the app, the page waits this long before it reconnects. Only then has the browser reported whether the
 * connection broke meanwhile.
 */
const RECONNECT_DELAY = 200

/** Which text the exit dialog shows: the opponent has left, the learner is about to leave, or the learner is offline. */
export type ExitForm = 'fled' | 'inBattle' | 'offline'

/** Why the learner leaves. During a battle, "quits" costs them the entry fee; the others are free. */
type LeaveReason = 'quits' | 'opponentGone' | 'awayTooLong'

interface Exit {
  /** The exit dialog that is open. */
  form?: ExitForm
  /** What the server is told if the learner taps the dialog's button, or if the page closes. Without it, the server knows already. */
  reason?: LeaveReason
}

/** The states of the game page. Each says which exit dialog is open, and what the server is told if the learner leaves. */
const SITUATIONS = {
  /** In an invite room, before the battle. */
  waiting: { reason: 'quits' },
  playing: { reason: 'quits' },
  /** The dialog asks whether to leave. The battle continues meanwhile. */
  confirmingExit: { form: 'inBattle', reason: 'quits' },
  /** The server has reported that the opponent left. */
  opponentLeft: { form: 'fled' },
  /** The opponent has not answered, or not returned to the app, in time. */
  opponentTimedOut: { form: 'fled', reason: 'opponentGone' },
  /** No message of the opponent has arrived in time, but the learner's own connection is broken. */
  timedOutOffline: { form: 'offline', reason: 'opponentGone' },
  /** The battle ended while the learner was offline or in another app. The server knows that already. */
  endedWithoutLearner: { form: 'offline' },
  /** The connection of an invite battle broke, or another window has ended a battle. */
  interrupted: { form: 'offline', reason: 'quits' },
  /** As "interrupted", but the learner has closed the dialog and can go on answering. */
  interruptionDismissed: { reason: 'quits' },
  /** The battle was played to the end, or the learner has left. */
  over: {},
} satisfies Record<string, Exit>
type Situation = keyof typeof SITUATIONS

/** Runs the game page: the invite room, the contest, and every way in which a battle can end early. */
export function startBattle(page: Page<BattleQuery>, sounds: ContestSounds) {
  const store = usePkStore()
  const isInvite = page.query.pkModal === 'pk'
  const type = isInvite ? 2 : 1
  const leaveCode = isInvite ? Code.LEAVE_ROOM : Code.LEAVE_QUICK
  /** What the server is told for each reason. */
  const leaveMessages: Record<LeaveReason, [Code, Pick<PkClientMessage, 'deduct' | 'type'>]> = {
    quits: [leaveCode, { deduct: 1, type }],
    opponentGone: [Code.LEAVE_DESERTED, { deduct: 0, type }],
    awayTooLong: [leaveCode, { deduct: 0 }],
  }
  const situation = shallowRef<Situation>('waiting')
  const contest = shallowRef<Contest>()
  /** When the learner last left for another app. */
  let leftAt: number | undefined
  let isAway = false

  /** Undefined before the match, and if the server's record of the opponent has no name. */
  const opponent = computed(() => (contest.value?.match.opponent?.nickname ? contest.value.match.opponent : undefined))
  const currentExit = (): Exit => SITUATIONS[situation.value]
  const exitForm = computed(() => opponent.value && currentExit().form)
  const isPlaying = () => situation.value === 'playing' || situation.value === 'confirmingExit'
  const roomNo = (): string => contest.value?.match.roomNo ?? room?.state.roomNo ?? ''
  const handIn = useHandIn(submitPk, '对战成绩提交', {
    resultOf: () => `/pk/result?roomNo=${encodeURIComponent(roomNo())}`,
    // The opponent's phone may have been faster.
    isCounted: async () => !!(await getRoomBattleDetail({ roomNo: roomNo() })).questionRecordList?.length,
  })

  function changeSituation(next: Situation) {
    situation.value = next
    if (next === 'over' || currentExit().form === 'offline') storeGameStauts('')
  }

  /** Changes the situation and stops the contest for good. */
  function stopContest(next: Situation) {
    changeSituation(next)
    contest.value?.halt()
  }

  function send(code: Code, rest: Pick<PkClientMessage, 'deduct' | 'type' | 'data'>) {
    const { model = page.query.model, id = 0 } = contest.value?.match.opponent ?? {}
    store.pkWs?.sendMessage(roomFrame(code, { mode: model, toId: id, roomNo: roomNo() }, rest))
  }

  /** Tells the opponent whether the learner is in another app. The opponent's phone waits `MAX_TIME_AWAY` for the learner. */
  function sendPresence() {
    if (isPlaying() && opponent.value) send(isAway ? Code.AWAY : Code.BACK, { type })
  }

  const socketListener = {
    message: createFrameHandler({
      [Code.MATCHED]: (data) => data && begin({ ...(data as PkMatchData), pkAnswerItemVOS: store.matchData?.pkAnswerItemVOS }),
      [Code.ANSWER](data) {
        const progress = (data as { PkProgress?: PkProgress } | undefined)?.PkProgress
        if (progress) contest.value?.receiveOpponentAnswer(progress)
      },
      [Code.LEAVE_QUICK]: handleOpponentLeft,
      [Code.LEAVE_ROOM]: handleOpponentLeft,
      [Code.AWAY]: () => contest.value?.opponentWatch.opponentLeftApp(),
      [Code.BACK]: () => contest.value?.opponentWatch.opponentReturned(),
      [Code.ROOM_JOINED]: () => room?.markJoining(),
      [Code.JOIN_ROOM]: () => room?.markJoining(),
    }),
    connection(isConnected: boolean) {
      if (isInvite && !isConnected && !contest.value?.isAgainstRobot) return interrupt()
      contest.value?.opponentWatch.connectionChanged(isConnected)
      // Tell the opponent again: the previous message may have been lost with the broken connection.
      if (isConnected) sendPresence()
    },
  }

  const room = isInvite ? enterRoom(page, { ...socketListener, failed: () => void (opponent.value || confirmExit()) }) : undefined

  /* Beginning and end of the contest */

  function begin(match: PkMatchData) {
    contest.value?.halt()
    contest.value = startContest({ ...match, questions: match.questions ?? [] }, sounds, {
      answered: (data) => send(Code.ANSWER, { data }),
      opponentTimedOut: handleOpponentTimeout,
      ended: (ownAnswers, opponentAnswers) => void (ownAnswers.length ? finish(ownAnswers, opponentAnswers) : confirmExit()),
    })
    changeSituation('playing')
    storeGameStauts('playing')
    if (leftAt === undefined) return
    // The learner may be in another app when the battle begins. Only the time since then counts as away from the battle.
    leftAt = Date.now()
    contest.value.opponentWatch.visibilityChanged(!isAway)
    sendPresence()
  }

  function finish(answers1: PkAnswerRecord[], answers2: PkAnswerRecord[]) {
    changeSituation('over')
    send(Code.FINISHED, { type })
    // If the connection is broken, the last answer has not been sent yet.
    store.pkWs?.closeWhenSent()
    store.clearPkStore()
    const { id: userId2 = 0, playerType: player2Type = PERSON } = contest.value?.match.opponent ?? {}
    const userId1 = getLearner().userId ?? 0
    return handIn.finish(() => ({ type, roomNo: roomNo(), userId1, player1Type: PERSON, answers1, userId2, player2Type, answers2 }))
  }

  /* What interrupts the contest. The learner stays on the page, where a dialog says what has happened. */

  function handleOpponentLeft() {
    stopContest(currentExit().form === 'offline' || situation.value === 'interruptionDismissed' ? 'endedWithoutLearner' : 'opponentLeft')
    if (!contest.value) void room?.handleDissolved()
  }

  function handleOpponentTimeout() {
    if (isPlaying()) stopContest(store.pkWs?.isConnected ? 'opponentTimedOut' : 'timedOutOffline')
  }

  /** Opens the offline dialog and stops the question's clock. */
  function interrupt() {
    if (!isPlaying()) return
    changeSituation('interrupted')
    contest.value?.stopClocks()
    sounds.stopMusic()
  }

  /* Leaving before the last question */

  /** Sends the reason, if there is one, and then closes the connection. */
  function disconnect(reason?: LeaveReason) {
    if (reason) send(...leaveMessages[reason])
    store.closePkWebSocket()
    store.clearPkStore()
  }

  /** Tells the server why the learner leaves, unless it knows already, and ends the battle. Also called when the page closes. */
  function leave() {
    disconnect(currentExit().reason)
    stopContest('over')
  }

  /** Leaves at once: the learner has confirmed the exit dialog, or there is nothing to play. */
  async function confirmExit() {
    leave()
    if (!(await page.relaunch('/pk/index'))) await page.switchTab('/pages/index/index')
  }

  /**
   * Leaves without losing the entry fee: from the waiting room, after the end, or after an interruption that the learner has dismissed. The
   * server expects `cleanRoom` in place of a message.
   */
  const leaveForFree = useSubmitOnce(async () => {
    if (situation.value !== 'over') cleanRoom({ roomNo: roomNo() }).catch(() => {})
    disconnect()
    contest.value?.halt()
    await page.relaunch('/pk/index')
  })

  async function handleBack() {
    if (exitForm.value) return
    if (isPlaying() && opponent.value) changeSituation('confirmingExit')
    else await leaveForFree()
  }

  function hideExitModal() {
    if (situation.value === 'confirmingExit') changeSituation('playing')
    if (situation.value === 'interrupted') changeSituation('interruptionDismissed')
  }

  /* Leaving and returning to the app */

  function handleReturn(timeAway: number) {
    const isTooLate = timeAway >= MAX_TIME_AWAY && !contest.value?.isAgainstRobot
    if (situation.value === 'waiting' && isTooLate) return reenterRoom()
    if (situation.value === 'interruptionDismissed') return changeSituation('interrupted')
    if (!isPlaying()) return
    // All windows share the stored status. It is empty if a battle in another window has ended.
    if (!isBattleRunning()) return changeSituation('interrupted')
    sendPresence()
    if (!isTooLate) return contest.value?.resume()
    disconnect('awayTooLong')
    stopContest('endedWithoutLearner')
  }

  /**
   * Called when the learner returns to the waiting room after a long absence, for example to invite a classmate in another app. Leaves the
   * room and enters it again with a new connection.
   */
  function reenterRoom() {
    send(...leaveMessages.awayTooLong)
    room?.reenter()
  }

  page.onReady(() => {
    if (isInvite) return
    begin(store.matchData ?? { roomNo: '', questions: [] })
    // If the phone closed the app during the battle, the match was restored from storage, but there is no connection. An opponent who
    // is a person has left by now.
    if (!store.pkWs && opponent.value && !contest.value!.isAgainstRobot) stopContest('endedWithoutLearner')
    store.pkWs?.setOnMessage(socketListener.message)
    store.pkWs?.setOnConnection(socketListener.connection)
  })

  /** Reconnects at once if the connection broke while the learner was away. */
  function reconnect() {
    if (!isAway && isPlaying()) store.pkWs?.setAppInBackground(false)
  }

  page.onShow(() => {
    store.pkWs?.setAppInBackground(false)
    if (!isAway) return
    isAway = false
    handleReturn(Date.now() - leftAt!)
    page.after(RECONNECT_DELAY, reconnect)
  })

  page.onHide(() => {
    isAway = true
    leftAt = Date.now()
    store.pkWs?.setAppInBackground(true)
    contest.value?.opponentWatch.visibilityChanged(false)
    sendPresence()
  })

  page.onBackPress(() => {
    void handleBack()
    return true
  })

  page.onUnload(leave)

  return { room, handIn, opponent, exitForm, contest, roomNo, handleBack, confirmExit, hideExitModal }
}
