import { PkMessageCode as Code } from '@/api/pkSocket'
import { ROBOT, type PkMode } from '@/store/pkMatch'
import { contestantOf, newRoomNo, QUICK, type Contestant } from '../rules/battle/battles'
import { LEAVE_CODES, runBattle, toPkPlayer } from './runBattle'
import { Player } from './players'
import { createQuestions } from './questions'
import { createRobot } from './robot'

export interface LobbyRules {
  /** After so many milliseconds without an opponent, the player gets a robot. */
  robotAfter?: number
  /** Number of questions in a battle. */
  questions?: number
}

/** Players wait here for a quick battle. A new player gets the one who has waited longest for the same mode. */
class Lobby {
  private readonly waiting = new Map<Player, PkMode>()

  constructor(readonly rules: LobbyRules = {}) {}

  enter(player: Player, model: PkMode) {
    const { robotAfter = 6000, questions: count } = this.rules
    const robot = createRobot(contestantOf(player.parent).sort)
    let robotTimer: NodeJS.Timeout | undefined

    const start = (opponent: Player | Contestant) => {
      const bookIds = opponent instanceof Player ? [player.bookId, opponent.bookId] : [player.bookId]
      runBattle({ roomNo: newRoomNo(), type: QUICK, model, questions: createQuestions(bookIds, count) }, player, opponent)
    }

    const search = () => {
      clearTimeout(robotTimer)
      const [person] = [...this.waiting].find(([other, wanted]) => other !== player && other.isOnline && wanted === model) ?? []
      if (person) start(person)
      else robotTimer = setTimeout(() => player.isOnline && start(robot), robotAfter)
    }

    player.switchTo({
      onReconnect: search,
      onMessage: (_, { code }) => LEAVE_CODES.includes(code) && player.switchTo(),
      onLeave: () => {
        clearTimeout(robotTimer)
        this.waiting.delete(player)
      },
    })
    this.waiting.set(player, model)
    // The app shows each player of this list for a moment, then opens the game. The list always contains exactly one, a robot, so that two
    // matched players enter the game at the same time.
    player.send(Code.WAITING_PLAYERS, [toPkPlayer(robot, model, ROBOT)])
    search()
  }
}

const commonLobby = new Lobby()
const ownLobbies = new Map<number, Lobby>()

export const lobbyOf = (userId: number) => ownLobbies.get(userId) ?? commonLobby

/** Gives these users their own lobby, so that they are matched only with each other. */
export function setOwnLobby(userIds: number[], rules: LobbyRules) {
  const lobby = new Lobby(rules)
  for (const id of userIds) ownLobbies.set(id, lobby)
}
