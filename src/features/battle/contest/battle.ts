import { computed, shallowReactive } from 'vue'
import { cleanRoom, submitPk, type PkAnswerRecord } from '@/api/pk'
import { PkMessageCode as Code, type PkClientMessage, type PkProgress } from '@/api/pkSocket'
import type { Page } from '@/phone/pages'
import { useHandIn } from '@/shared/errands/useHandIn'
import { isBattleRunning, storeGameStauts, usePkStore } from '@/store/pk'
import { PERSON, ROBOT, type PkMatchData, type PkPlayer } from '@/store/pkMatch'
import { byCommand, learner, roomFrame } from '../socket/protocol'
import { startContest, type Contest, type ContestSounds } from './contest'
import { enterRoom } from './room'

/** A person who is away so long is out of the battle. */
const LONGEST_AWAY = 10000

export interface BattleQuery {
  /** "pk": among classmates. Without it the battle is a quick one. */
  pkModal?: string
  model?: string
  /** Makes the learner the guest of that room. */
  roomNo?: string
}

export type ExitForm = 'fled' | 'inBattle' | 'offline'

/** All that happens on the game page: the contest, the room before it, and every way in which it is broken off. */
export function startBattle(page: Page<BattleQuery>, sounds: ContestSounds) {
  const store = usePkStore()
  const isInvite = page.query.pkModal === 'pk'
  const type = isInvite ? 2 : 1
  const leaveCode = isInvite ? Code.LEAVE_ROOM : Code.LEAVE_QUICK
  const state = shallowReactive({
    match: undefined as PkMatchData | undefined,
    contest: undefined as Contest | undefined,
    /** What "gameStauts" says. */
    running: false,
    /** 'exited': the opponent said so. 'judged': one of the two was silent or away for too long. */
    gone: undefined as 'exited' | 'judged' | undefined,
    showExitModal: false,
  })
  /** Since when the opponent waits for somebody who looks at another app. */
  let awaySince: number | undefined
  let opponentOfflineTimer: ReturnType<typeof setTimeout> | undefined
  let isHandlingBack = false

  /** A record without a name counts as nobody. */
  const opponent = computed<PkPlayer | undefined>(() => (state.match?.opponent?.nickname ? state.match.opponent : undefined))
  const exitForm = computed<ExitForm | undefined>(() => {
    if (!state.showExitModal || !opponent.value) return undefined
    if (!state.running) return 'offline'
    return state.gone ? 'fled' : 'inBattle'
  })
  const againstRobot = () => state.match?.opponent?.playerType === ROBOT
  const roomNo = (): string => state.match?.roomNo ?? room?.state.roomNo ?? ''
  const report = useHandIn(submitPk, '对战成绩提交', { resultOf: () => `/pk/result?roomNo=${encodeURIComponent(roomNo())}` })

  function setRunning(running: boolean) {
    state.running = running
    storeGameStauts(running ? 'playing' : '')
  }

  function send(code: Code, rest: Pick<PkClientMessage, 'deduct' | 'type' | 'data'>) {
    const { model = page.query.model, id = 0 } = state.match?.opponent ?? {}
    store.pkWs?.sendMessage(roomFrame(code, { mode: model, toId: id, roomNo: roomNo() }, rest))
  }

  const handleGameMessage = byCommand({
    [Code.MATCHED]: (data) => data && initPkData({ ...(data as PkMatchData), pkAnswerItemVOS: store.matchData?.pkAnswerItemVOS }),
    [Code.ANSWER](data) {
      const progress = (data as { PkProgress?: PkProgress } | undefined)?.PkProgress
      if (progress) state.contest?.hadlerOpponentMessage(progress)
    },
    [Code.LEAVE_QUICK]: opponentExited,
    [Code.LEAVE_ROOM]: opponentExited,
    [Code.AWAY]() {
      clearTimeout(opponentOfflineTimer)
      opponentOfflineTimer = page.after(LONGEST_AWAY, opponentSilent)
    },
    [Code.BACK]: () => clearTimeout(opponentOfflineTimer),
    [Code.ROOM_JOINED]: () => room?.joinSucess(),
    [Code.JOIN_ROOM]: () => room?.joinSucess(),
  })

  const room = isInvite
    ? enterRoom(page, {
        message: handleGameMessage,
        dropped: () => state.running && !againstRobot() && state.gone !== 'exited' && selfOffline(),
        failed: () => !opponent.value && confirmExit(),
      })
    : undefined

  /* The contest */

  function initPkData(match: PkMatchData) {
    cleanupPage()
    // Whatever befell the waiting room says nothing about this battle.
    Object.assign(state, { match, gone: undefined, showExitModal: false })
    setRunning(true)
    // A battle that begins behind another app has been left from its beginning, not before.
    if (awaySince !== undefined) leaveForAWhile()
    state.contest = startContest({ ...match, questions: match.questions ?? [] }, sounds, {
      answered: (data) => send(Code.ANSWER, { data }),
      opponentSilent,
      ended: (mine, opponents) => void (mine.length ? finish(mine, opponents) : confirmExit()),
    })
  }

  function finish(answers1: PkAnswerRecord[], answers2: PkAnswerRecord[]) {
    clearTimeout(opponentOfflineTimer)
    setRunning(false)
    state.showExitModal = false
    send(Code.FINISHED, { type })
    store.closeHeldSocket()
    const { id: userId2 = 0, playerType: player2Type = PERSON } = state.match?.opponent ?? {}
    const userId1 = learner().userId ?? 0
    return report.finish(() => ({ type, roomNo: roomNo(), userId1, player1Type: PERSON, answers1, userId2, player2Type, answers2 }))
  }

  /* Breaking off */

  function playOut(how: 'exited' | 'judged') {
    if (state.gone !== 'exited') state.gone = how
    state.showExitModal = true
    cleanupPage()
  }

  function opponentExited() {
    playOut('exited')
    if (!state.match) room?.dissolved()
  }

  function opponentSilent() {
    if (state.running) playOut('judged')
  }

  /** The contest stands still, but can go on should the connection come back. */
  function selfOffline() {
    setRunning(false)
    state.showExitModal = true
    clearTimeout(opponentOfflineTimer)
    state.contest?.stopClocks()
    sounds.stopMusic()
  }

  function cleanupPage() {
    clearTimeout(opponentOfflineTimer)
    state.contest?.halt()
  }

  /** The leave step. Only whoever deserts a present opponent is asked for the entry fee. */
  function close2() {
    state.showExitModal = false
    if (!state.gone) send(leaveCode, { deduct: 1, type })
    if (state.gone === 'judged') send(Code.LEAVE_DESERTED, { deduct: 0, type })
    store.closeHeldSocket()
    store.clearPkStore()
    setRunning(false)
  }

  async function confirmExit() {
    cleanupPage()
    close2()
    if (!(await page.relaunch('/pk/index'))) await page.switchTab('/pages/index/index')
  }

  async function handleBack() {
    if (isHandlingBack || exitForm.value) return
    if (state.running && opponent.value) return void (state.showExitModal = true)
    isHandlingBack = true
    cleanupPage()
    if (!report.isFinished) cleanRoom({ roomNo: roomNo() }).catch(() => {})
    store.closeHeldSocket()
    await page.relaunch('/pk/index')
    isHandlingBack = false
  }

  function hideExitModal() {
    if (!state.gone) state.showExitModal = false
  }

  /* The background */

  function tellOpponent(code: Code) {
    if (state.running && opponent.value) send(code, { type })
  }

  function leaveForAWhile() {
    awaySince = Date.now()
    tellOpponent(Code.AWAY)
  }

  function comeBack(away: number) {
    if (report.isFinished) return
    tellOpponent(Code.BACK)
    if (!state.running) {
      if (!isInvite || opponent.value) state.showExitModal = true
    } else if (away < LONGEST_AWAY || againstRobot()) {
      state.contest?.resume()
    } else {
      send(leaveCode, { deduct: 0 })
      // Choosing whom to invite takes its time, and nobody has been kept waiting yet.
      if (room && !state.match) return room.enterAgain()
      setRunning(false)
      playOut('judged')
      store.closeHeldSocket()
    }
  }

  page.onReady(() => {
    if (isInvite) return
    initPkData(store.matchData ?? { roomNo: '', questions: [] })
    store.pkWs?.setOnMessage(handleGameMessage)
  })

  page.onShow(() => {
    state.running = isBattleRunning()
    store.pkWs?.setAppInBackground(false)
    store.pkWs?.setOnMessage(handleGameMessage)
    const since = awaySince
    awaySince = undefined
    if (since !== undefined) comeBack(Date.now() - since)
  })

  page.onHide(() => {
    store.pkWs?.setAppInBackground(true)
    state.contest?.suspend()
    leaveForAWhile()
  })

  page.onBackPress(() => {
    void handleBack()
    return true
  })

  page.onUnload(() => {
    cleanupPage()
    close2()
  })

  return { room, report, opponent, exitForm, contest: computed(() => state.contest), roomNo, handleBack, confirmExit, hideExitModal }
}
