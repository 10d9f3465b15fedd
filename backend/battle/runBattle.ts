import { PkMessageCode as Code } from '@/api/pkSocket'
import { PERSON, ROBOT, type PkMatchData, type PkMode, type PkPlayer, type PkPlayerType, type PkQuestion } from '@/store/pkMatch'
import { callOffBattle, contestantOf, INVITED, startBattle, type Contestant, type QUICK } from '../rules/battle/battles'
import { Player, type Activity } from './players'
import { chooseRobotAnswers } from './robot'

export interface BattleSetup {
  roomNo: string
  type: typeof QUICK | typeof INVITED
  model: PkMode
  questions: PkQuestion[]
}

/** Messages with which an app leaves the search, a room or a battle. */
export const LEAVE_CODES: Code[] = [Code.CANCEL_MATCH, Code.LEAVE_DESERTED, Code.LEAVE_QUICK, Code.LEAVE_ROOM]

export const toPkPlayer = ({ name, ...contestant }: Contestant, model: PkMode, playerType: PkPlayerType): PkPlayer => ({
  ...contestant,
  nickname: name,
  model,
  playerType,
})

/** Starts a battle. The apps keep the time and the score themselves; the server forwards their messages to each other. */
export function runBattle({ roomNo, type, model, questions }: BattleSetup, first: Player, second: Player | Contestant) {
  const robot = second instanceof Player ? undefined : second
  const people = second instanceof Player ? [first, second] : [first]
  const contestants = [...people.map(({ parent }) => contestantOf(parent)), ...(robot ? [robot] : [])] as [Contestant, Contestant]
  const leaveCode = type === INVITED ? Code.LEAVE_ROOM : Code.LEAVE_QUICK
  let stage: 'running' | 'finished' | 'calledOff' = 'running'
  /**
   * Players who lost their connection in a battle among classmates. The app makes them leave the battle then, which must not cost
   * them the entry fee.
   */
  const disconnected = new Set<Player>()

  const opponentOf = (player: Player) => people.find((other) => other !== player && other.activity === battle)

  /** Ends the battle because `player` leaves. With `isCharged`, the player loses the entry fee. */
  function callOff(player: Player, isCharged: boolean) {
    if (stage !== 'running') return
    stage = 'calledOff'
    callOffBattle(roomNo, isCharged ? player.parent.id : undefined)
    const opponent = opponentOf(player)
    // An opponent who is offline would get the message when they reconnect. It could close the room that they have opened meanwhile.
    if (opponent?.isOnline) opponent.send(leaveCode)
  }

  const battle: Activity = {
    roomNo,
    onReconnect: (player) => type === INVITED && disconnected.add(player),
    onMessage(player, { code, data, deduct }) {
      if (LEAVE_CODES.includes(code)) return callOff(player, deduct === 1 && !disconnected.has(player))
      // This player does not know yet that the opponent has left: they were offline, or still on the match page.
      if (stage === 'calledOff') return player.send(leaveCode)
      if (code === Code.FINISHED) stage = 'finished'
      if (code === Code.AWAY || code === Code.BACK) opponentOf(player)?.send(code)
      if (code === Code.ANSWER && data) {
        const { addScore, score, wordId } = data
        if (![addScore, score, wordId].every(Number.isFinite)) throw new Error('an answer without its numbers')
        opponentOf(player)?.send(code, { PkProgress: { addScore, score, wordId } })
      }
    },
    onLeave(player, reason) {
      // Against a robot, the app can finish the battle without a connection.
      if (reason === 'left' || !robot) callOff(player, false)
    },
  }

  startBattle({ roomNo, type, players: contestants, wordIds: questions.map(({ wordId }) => wordId) })
  for (const player of people) player.switchTo(battle)
  for (const [index, player] of people.entries()) {
    player.send(Code.MATCHED, {
      opponent: toPkPlayer(contestants[1 - index]!, model, robot ? ROBOT : PERSON),
      roomNo,
      questions,
      pkAnswerItemVOS: robot ? chooseRobotAnswers(robot, questions) : [],
    } satisfies PkMatchData)
  }
}
