import { PkMessageCode as Code } from '@/api/pkSocket'
import { PERSON, ROBOT, type PkMatchData, type PkMode, type PkPlayer, type PkPlayerType, type PkQuestion } from '@/store/pkMatch'
import { callOffBattle, CLASSMATES, contestantOf, startBattle, type Contestant, type QUICK } from '../rules/battle/battles'
import { Player, type Activity } from './players'
import { robotAnswers } from './robot'

export interface Terms {
  roomNo: string
  type: typeof QUICK | typeof CLASSMATES
  model: PkMode
  questions: PkQuestion[]
}

export const LEAVING: Code[] = [Code.CANCEL_MATCH, Code.LEAVE_DESERTED, Code.LEAVE_QUICK, Code.LEAVE_ROOM]

export const shown = ({ name, ...contestant }: Contestant, model: PkMode, playerType: PkPlayerType): PkPlayer => ({
  ...contestant,
  nickname: name,
  model,
  playerType,
})

/** A battle under way. The apps keep time and score; the server passes on what each tells the other. */
export function startDuel({ roomNo, type, model, questions }: Terms, first: Player, second: Player | Contestant) {
  const robot = second instanceof Player ? undefined : second
  const people = second instanceof Player ? [first, second] : [first]
  const contestants = [...people.map(({ parent }) => contestantOf(parent)), ...(robot ? [robot] : [])] as [Contestant, Contestant]
  const leaveCode = type === CLASSMATES ? Code.LEAVE_ROOM : Code.LEAVE_QUICK
  let stage: 'running' | 'finished' | 'calledOff' = 'running'
  /** A classmate whose connection broke is told to start anew, and that is no walking out. */
  const excused = new Set<Player>()

  const opponentOf = (player: Player) => people.find((other) => other !== player && other.activity === duel)

  function callOff(player: Player, forfeits: boolean) {
    if (stage !== 'running') return
    stage = 'calledOff'
    callOffBattle(roomNo, forfeits ? player.parent.id : undefined)
    const opponent = opponentOf(player)
    // Kept for later, the news could reach the next room and dissolve it.
    if (opponent?.isOnline) opponent.tell(leaveCode)
  }

  const duel: Activity = {
    roomNo,
    resume: (player) => type === CLASSMATES && excused.add(player),
    hear(player, { code, data, deduct }) {
      if (LEAVING.includes(code)) return callOff(player, deduct === 1 && !excused.has(player))
      // A page that was offline, or still on its way into the battle, has missed the news.
      if (stage === 'calledOff') return player.tell(leaveCode)
      if (code === Code.FINISHED) stage = 'finished'
      if (code === Code.AWAY || code === Code.BACK) opponentOf(player)?.tell(code)
      if (code === Code.ANSWER && data) {
        const { addScore, score, wordId } = data
        if (![addScore, score, wordId].every(Number.isFinite)) throw new Error('an answer without its numbers')
        opponentOf(player)?.tell(code, { PkProgress: { addScore, score, wordId } })
      }
    },
    leave(player, how) {
      // Against a robot the app can finish without a connection.
      if (how === 'left' || !robot) callOff(player, false)
    },
  }

  startBattle({ roomNo, type, players: contestants, wordIds: questions.map(({ wordId }) => wordId) })
  for (const player of people) player.turnTo(duel)
  for (const [seat, player] of people.entries()) {
    player.tell(Code.MATCHED, {
      opponent: shown(contestants[1 - seat]!, model, robot ? ROBOT : PERSON),
      roomNo,
      questions,
      pkAnswerItemVOS: robot ? robotAnswers(robot, questions) : [],
    } satisfies PkMatchData)
  }
}
