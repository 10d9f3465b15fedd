import { computed, shallowRef } from 'vue'
import { cleanRoom, submitPk, type PkAnswerRecord } from '@/api/pk'
import { PkMessageCode as Code, type PkClientMessage, type PkProgress } from '@/api/pkSocket'
import type { Page } from '@/phone/pages'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { useHandIn } from '@/shared/errands/useHandIn'
import { isBattleRunning, storeGameStauts, usePkStore } from '@/store/pk'
import { PERSON, type PkMatchData } from '@/store/pkMatch'
import { byCommand, learner, roomFrame } from '../socket/protocol'
import { startContest, type Contest, type ContestSounds } from './contest'
import { enterRoom } from './room'
import { LONGEST_AWAY } from './rules'

export interface BattleQuery {
  /** "pk": among classmates. Without it the battle is a quick one. */
  pkModal?: string
  model?: string
  /** Makes the learner the guest of that room. */
  roomNo?: string
}

/** After a return, in which a page that stood still hears what has happened to its connection. */
const CATCHING_UP = 200

/** What the exit dialog says: the opponent has fled, the learner would flee, or was cut off. */
export type ExitForm = 'fled' | 'inBattle' | 'offline'

interface Exit {
  form?: ExitForm
  /** What the server hears when the page is left. Only whoever deserts a present opponent is asked for the entry fee. */
  goodbye?: 'deserts' | 'wasDeserted'
}

/** Where the learner stands, and how the page is left from there. */
const SITUATIONS = {
  /** In a room, before its battle. */
  waiting: { goodbye: 'deserts' },
  playing: { goodbye: 'deserts' },
  /** Asked whether to go. The battle goes on meanwhile. */
  leaving: { form: 'inBattle', goodbye: 'deserts' },
  /** The opponent has said goodbye. */
  deserted: { form: 'fled' },
  /** Nothing is heard of the opponent any more. */
  silent: { form: 'fled', goodbye: 'wasDeserted' },
  /** The same, but it is the own connection that is broken. */
  deaf: { form: 'offline', goodbye: 'wasDeserted' },
  /** The learner is back too late: the opponent has been told so, or has left. */
  tooLate: { form: 'offline' },
  /** The connection to a classmate broke, and the question's clock stands still; or another window has ended the battle. */
  cutOff: { form: 'offline', goodbye: 'deserts' },
  /** The same, with the dialog closed: the contest can go on. */
  adrift: { goodbye: 'deserts' },
  /** Played to the end, or left. */
  over: {},
} satisfies Record<string, Exit>
type Situation = keyof typeof SITUATIONS

/** All that happens on the game page: the contest, the room before it, and every way in which it is broken off. */
export function startBattle(page: Page<BattleQuery>, sounds: ContestSounds) {
  const store = usePkStore()
  const isInvite = page.query.pkModal === 'pk'
  const type = isInvite ? 2 : 1
  const leaveCode = isInvite ? Code.LEAVE_ROOM : Code.LEAVE_QUICK
  const situation = shallowRef<Situation>('waiting')
  const contest = shallowRef<Contest>()
  /** When the learner has last left for another app, if ever. */
  let leftAt: number | undefined
  let isAway = false

  /** A record without a name counts as nobody. */
  const opponent = computed(() => (contest.value?.match.opponent?.nickname ? contest.value.match.opponent : undefined))
  const exit = (): Exit => SITUATIONS[situation.value]
  const exitForm = computed(() => opponent.value && exit().form)
  const isPlaying = () => situation.value === 'playing' || situation.value === 'leaving'
  const roomNo = (): string => contest.value?.match.roomNo ?? room?.state.roomNo ?? ''
  const report = useHandIn(submitPk, '对战成绩提交', { resultOf: () => `/pk/result?roomNo=${encodeURIComponent(roomNo())}` })

  function turnTo(next: Situation) {
    situation.value = next
    if (next === 'over' || exit().form === 'offline') storeGameStauts('')
  }

  /** For good: nothing counts any more. */
  function breakOff(next: Situation) {
    turnTo(next)
    contest.value?.halt()
  }

  function send(code: Code, rest: Pick<PkClientMessage, 'deduct' | 'type' | 'data'>) {
    const { model = page.query.model, id = 0 } = contest.value?.match.opponent ?? {}
    store.pkWs?.sendMessage(roomFrame(code, { mode: model, toId: id, roomNo: roomNo() }, rest))
  }

  /** Whether the learner is there: the opponent waits for somebody who looks at another app, but not for long. */
  function tellPresence() {
    if (isPlaying() && opponent.value) send(isAway ? Code.AWAY : Code.BACK, { type })
  }

  const hear = {
    message: byCommand({
      [Code.MATCHED]: (data) => data && begin({ ...(data as PkMatchData), pkAnswerItemVOS: store.matchData?.pkAnswerItemVOS }),
      [Code.ANSWER](data) {
        const progress = (data as { PkProgress?: PkProgress } | undefined)?.PkProgress
        if (progress) contest.value?.takeOpponentsAnswer(progress)
      },
      [Code.LEAVE_QUICK]: opponentLeaves,
      [Code.LEAVE_ROOM]: opponentLeaves,
      [Code.AWAY]: () => contest.value?.patience.away(),
      [Code.BACK]: () => contest.value?.patience.back(),
      [Code.ROOM_JOINED]: () => room?.guestJoins(),
      [Code.JOIN_ROOM]: () => room?.guestJoins(),
    }),
    connection(isThere: boolean) {
      if (isInvite && !isThere && !contest.value?.againstRobot) return cutOff()
      contest.value?.patience.connection(isThere)
      // What was said last may have been lost with the connection.
      if (isThere) tellPresence()
    },
  }

  const room = isInvite ? enterRoom(page, { ...hear, failed: () => !opponent.value && confirmExit() }) : undefined

  /* The contest */

  function begin(match: PkMatchData) {
    contest.value?.halt()
    contest.value = startContest({ ...match, questions: match.questions ?? [] }, sounds, {
      answered: (data) => send(Code.ANSWER, { data }),
      opponentSilent,
      ended: (mine, opponents) => void (mine.length ? finish(mine, opponents) : confirmExit()),
    })
    turnTo('playing')
    storeGameStauts('playing')
    if (leftAt === undefined) return
    // Whoever has looked at another app may begin late, or not be back yet. They have left the battle from its beginning, not before.
    leftAt = Date.now()
    contest.value.patience.listen(!isAway)
    tellPresence()
  }

  function finish(answers1: PkAnswerRecord[], answers2: PkAnswerRecord[]) {
    turnTo('over')
    send(Code.FINISHED, { type })
    store.pkWs?.closeWhenSent()
    store.clearPkStore()
    const { id: userId2 = 0, playerType: player2Type = PERSON } = contest.value?.match.opponent ?? {}
    const userId1 = learner().userId ?? 0
    return report.finish(() => ({ type, roomNo: roomNo(), userId1, player1Type: PERSON, answers1, userId2, player2Type, answers2 }))
  }

  /* Breaking off */

  function opponentLeaves() {
    breakOff(exit().form === 'offline' || situation.value === 'adrift' ? 'tooLate' : 'deserted')
    if (!contest.value) room?.dissolved()
  }

  function opponentSilent() {
    if (isPlaying()) breakOff(store.pkWs?.isConnected ? 'silent' : 'deaf')
  }

  function cutOff() {
    if (!isPlaying()) return
    turnTo('cutOff')
    contest.value?.stopClocks()
    sounds.stopMusic()
  }

  function leave() {
    const { goodbye } = exit()
    if (goodbye === 'deserts') send(leaveCode, { deduct: 1, type })
    if (goodbye === 'wasDeserted') send(Code.LEAVE_DESERTED, { deduct: 0, type })
    store.closeHeldSocket()
    store.clearPkStore()
    breakOff('over')
  }

  async function confirmExit() {
    leave()
    if (!(await page.relaunch('/pk/index'))) await page.switchTab('/pages/index/index')
  }

  const goHome = useSubmitOnce(async () => {
    contest.value?.halt()
    if (situation.value !== 'over') cleanRoom({ roomNo: roomNo() }).catch(() => {})
    store.closeHeldSocket()
    await page.relaunch('/pk/index')
  })

  async function handleBack() {
    if (exitForm.value) return
    if (isPlaying() && opponent.value) turnTo('leaving')
    else await goHome()
  }

  function hideExitModal() {
    if (situation.value === 'leaving') turnTo('playing')
    if (situation.value === 'cutOff') turnTo('adrift')
  }

  /* The background */

  function comeBack(away: number) {
    const isTooLate = away >= LONGEST_AWAY && !contest.value?.againstRobot
    if (situation.value === 'waiting' && isTooLate) return reenterRoom()
    if (situation.value === 'adrift') return turnTo('cutOff')
    if (!isPlaying()) return
    // A battle in another window may have ended this one.
    if (!isBattleRunning()) return turnTo('cutOff')
    tellPresence()
    if (!isTooLate) return contest.value?.resume()
    send(leaveCode, { deduct: 0 })
    store.closeHeldSocket()
    breakOff('tooLate')
  }

  /** Choosing whom to invite takes its time, and nobody has been kept waiting yet. */
  function reenterRoom() {
    send(leaveCode, { deduct: 0 })
    room?.enterAgain()
  }

  page.onReady(() => {
    if (isInvite) return
    begin(store.matchData ?? { roomNo: '', questions: [] })
    // Without its connection, the match is what a restart has left of it: a person has long been told, a robot plays on.
    if (!store.pkWs && opponent.value && !contest.value!.againstRobot) breakOff('tooLate')
    store.pkWs?.setOnMessage(hear.message)
    store.pkWs?.setOnConnection(hear.connection)
  })

  /** A connection that broke in the background comes back at once; also if the page learns of it only now. */
  function reconnect() {
    if (!isAway && isPlaying()) store.pkWs?.setAppInBackground(false)
  }

  page.onShow(() => {
    store.pkWs?.setAppInBackground(false)
    if (!isAway) return
    isAway = false
    comeBack(Date.now() - leftAt!)
    page.after(CATCHING_UP, reconnect)
  })

  page.onHide(() => {
    isAway = true
    leftAt = Date.now()
    store.pkWs?.setAppInBackground(true)
    contest.value?.patience.listen(false)
    tellPresence()
  })

  page.onBackPress(() => {
    void handleBack()
    return true
  })

  page.onUnload(leave)

  return { room, report, opponent, exitForm, contest, roomNo, handleBack, confirmExit, hideExitModal }
}
