import { computed, shallowRef } from 'vue'
import { cleanRoom, submitPk, type PkAnswerRecord } from '@/api/pk'
import { PkMessageCode as Code, type PkClientMessage, type PkProgress } from '@/api/pkSocket'
import type { Page } from '@/phone/pages'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { useHandIn } from '@/shared/errands/useHandIn'
import { isBattleRunning, storeGameStauts, usePkStore } from '@/store/pk'
import { PERSON, ROBOT, type PkMatchData } from '@/store/pkMatch'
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

/** What the exit dialog says: the opponent has fled, the learner would flee, or was cut off. */
export type ExitForm = 'fled' | 'inBattle' | 'offline'

/** 'exited': the opponent said so. 'judged': one of the two was silent or away for too long. */
type Gone = 'exited' | 'judged'

/** A battle is 'running' from the waiting room on, and 'idle' before and after. The others are told by the exit dialog. */
type Step = { name: 'idle' | 'running' | 'inBattle'; gone?: undefined } | { name: 'fled'; gone: Gone } | { name: 'offline'; gone?: Gone }

/** All that happens on the game page: the contest, the room before it, and every way in which it is broken off. */
export function startBattle(page: Page<BattleQuery>, sounds: ContestSounds) {
  const store = usePkStore()
  const isInvite = page.query.pkModal === 'pk'
  const type = isInvite ? 2 : 1
  const leaveCode = isInvite ? Code.LEAVE_ROOM : Code.LEAVE_QUICK
  const step = shallowRef<Step>({ name: 'idle' })
  const contest = shallowRef<Contest>()
  /** Since when the opponent waits for somebody who looks at another app. */
  let awaySince: number | undefined
  let opponentOfflineTimer: ReturnType<typeof setTimeout> | undefined

  /** A record without a name counts as nobody. */
  const opponent = computed(() => (contest.value?.match.opponent?.nickname ? contest.value.match.opponent : undefined))
  const exitForm = computed<ExitForm | undefined>(() => {
    const { name } = step.value
    return opponent.value && name !== 'idle' && name !== 'running' ? name : undefined
  })
  const isRunning = () => step.value.name !== 'idle' && step.value.name !== 'offline'
  const againstRobot = () => contest.value?.match.opponent?.playerType === ROBOT
  const roomNo = (): string => contest.value?.match.roomNo ?? room?.state.roomNo ?? ''
  const report = useHandIn(submitPk, '对战成绩提交', { resultOf: () => `/pk/result?roomNo=${encodeURIComponent(roomNo())}` })

  function stop(next: Step & { name: 'idle' | 'offline' }) {
    step.value = next
    storeGameStauts('')
  }

  function send(code: Code, rest: Pick<PkClientMessage, 'deduct' | 'type' | 'data'>) {
    const { model = page.query.model, id = 0 } = contest.value?.match.opponent ?? {}
    store.pkWs?.sendMessage(roomFrame(code, { mode: model, toId: id, roomNo: roomNo() }, rest))
  }

  const handleGameMessage = byCommand({
    [Code.MATCHED]: (data) => data && begin({ ...(data as PkMatchData), pkAnswerItemVOS: store.matchData?.pkAnswerItemVOS }),
    [Code.ANSWER](data) {
      const progress = (data as { PkProgress?: PkProgress } | undefined)?.PkProgress
      if (progress) contest.value?.takeOpponentsAnswer(progress)
    },
    [Code.LEAVE_QUICK]: opponentExited,
    [Code.LEAVE_ROOM]: opponentExited,
    [Code.AWAY]() {
      clearTimeout(opponentOfflineTimer)
      opponentOfflineTimer = page.after(LONGEST_AWAY, opponentSilent)
    },
    [Code.BACK]: () => clearTimeout(opponentOfflineTimer),
    [Code.ROOM_JOINED]: () => room?.guestJoins(),
    [Code.JOIN_ROOM]: () => room?.guestJoins(),
  })

  const room = isInvite
    ? enterRoom(page, {
        message: handleGameMessage,
        dropped: () => isRunning() && !againstRobot() && step.value.gone !== 'exited' && selfOffline(),
        failed: () => !opponent.value && confirmExit(),
      })
    : undefined

  /* The contest */

  function begin(match: PkMatchData) {
    haltContest()
    contest.value = startContest({ ...match, questions: match.questions ?? [] }, sounds, {
      answered: (data) => send(Code.ANSWER, { data }),
      opponentSilent,
      ended: (mine, opponents) => void (mine.length ? finish(mine, opponents) : confirmExit()),
    })
    // Whatever befell the waiting room says nothing about this battle.
    step.value = { name: 'running' }
    storeGameStauts('playing')
    // A battle that begins behind another app has been left from its beginning, not before.
    if (awaySince !== undefined) leaveForAWhile()
  }

  function finish(answers1: PkAnswerRecord[], answers2: PkAnswerRecord[]) {
    clearTimeout(opponentOfflineTimer)
    stop({ name: 'idle' })
    send(Code.FINISHED, { type })
    store.closeHeldSocket()
    const { id: userId2 = 0, playerType: player2Type = PERSON } = contest.value?.match.opponent ?? {}
    const userId1 = learner().userId ?? 0
    return report.finish(() => ({ type, roomNo: roomNo(), userId1, player1Type: PERSON, answers1, userId2, player2Type, answers2 }))
  }

  function haltContest() {
    clearTimeout(opponentOfflineTimer)
    contest.value?.halt()
  }

  /* Breaking off */

  function opponentExited() {
    step.value = { name: isRunning() ? 'fled' : 'offline', gone: 'exited' }
    haltContest()
    if (!contest.value) room?.dissolved()
  }

  function opponentSilent() {
    if (!isRunning()) return
    step.value = { name: 'fled', gone: step.value.gone ?? 'judged' }
    haltContest()
  }

  /** The contest stands still, but can go on should the connection come back. */
  function selfOffline() {
    stop({ name: 'offline', gone: step.value.gone })
    clearTimeout(opponentOfflineTimer)
    contest.value?.stopClocks()
    sounds.stopMusic()
  }

  /** Only whoever deserts a present opponent is asked for the entry fee. */
  function leave() {
    const { gone } = step.value
    if (!gone) send(leaveCode, { deduct: 1, type })
    if (gone === 'judged') send(Code.LEAVE_DESERTED, { deduct: 0, type })
    store.closeHeldSocket()
    store.clearPkStore()
    stop({ name: 'idle' })
  }

  async function confirmExit() {
    haltContest()
    leave()
    if (!(await page.relaunch('/pk/index'))) await page.switchTab('/pages/index/index')
  }

  const goHome = useSubmitOnce(async () => {
    haltContest()
    if (!report.isFinished) cleanRoom({ roomNo: roomNo() }).catch(() => {})
    store.closeHeldSocket()
    await page.relaunch('/pk/index')
  })

  async function handleBack() {
    if (exitForm.value) return
    if (isRunning() && opponent.value) step.value = { name: 'inBattle' }
    else await goHome()
  }

  function hideExitModal() {
    if (!step.value.gone) step.value = { name: isRunning() ? 'running' : 'idle' }
  }

  /* The background */

  function tellOpponent(code: Code) {
    if (isRunning() && opponent.value) send(code, { type })
  }

  function leaveForAWhile() {
    awaySince = Date.now()
    tellOpponent(Code.AWAY)
  }

  function comeBack(away: number) {
    if (report.isFinished) return
    const { gone } = step.value
    // A battle in another window may have ended this one.
    if (!isRunning() || !isBattleRunning()) return void (step.value = { name: 'offline', gone })
    tellOpponent(Code.BACK)
    if (away < LONGEST_AWAY || againstRobot()) return contest.value?.resume()
    send(leaveCode, { deduct: 0 })
    // Choosing whom to invite takes its time, and nobody has been kept waiting yet.
    if (room && !contest.value) return room.enterAgain()
    stop({ name: 'offline', gone: gone ?? 'judged' })
    haltContest()
    store.closeHeldSocket()
  }

  page.onReady(() => {
    if (isInvite) return
    begin(store.matchData ?? { roomNo: '', questions: [] })
    store.pkWs?.setOnMessage(handleGameMessage)
  })

  page.onShow(() => {
    if (step.value.name === 'idle' && isBattleRunning()) step.value = { name: 'running' }
    store.pkWs?.setAppInBackground(false)
    store.pkWs?.setOnMessage(handleGameMessage)
    const since = awaySince
    awaySince = undefined
    if (since !== undefined) comeBack(Date.now() - since)
  })

  page.onHide(() => {
    store.pkWs?.setAppInBackground(true)
    contest.value?.suspend()
    leaveForAWhile()
  })

  page.onBackPress(() => {
    void handleBack()
    return true
  })

  page.onUnload(() => {
    haltContest()
    leave()
  })

  return { room, report, opponent, exitForm, contest, roomNo, handleBack, confirmExit, hideExitModal }
}
