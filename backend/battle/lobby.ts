import { PkMessageCode as Code } from '@/api/pkSocket'
import { ROBOT, type PkMode } from '@/store/pkMatch'
import { contestantOf, newRoomNo, QUICK, type Contestant } from '../rules/battle/battles'
import { LEAVING, shown, startDuel } from './duel'
import { Player } from './players'
import { QUESTIONS, setQuestions } from './questions'
import { robotOf } from './robot'

export interface LobbyRules {
  /** Milliseconds that a player waits for a person. */
  robotAfter?: number
  questions?: number
}

/** Where players wait for a quick battle. Two who want the same mode are matched, the longest wait first. */
class Lobby {
  private readonly waiting = new Map<Player, PkMode>()

  constructor(readonly rules: LobbyRules = {}) {}

  enter(player: Player, model: PkMode) {
    const { robotAfter = 6000, questions: count = QUESTIONS } = this.rules
    const robot = robotOf(contestantOf(player.parent).sort)
    let robotTimer: NodeJS.Timeout | undefined

    const start = (opponent: Player | Contestant) => {
      const bookIds = opponent instanceof Player ? [player.bookId, opponent.bookId] : [player.bookId]
      startDuel({ roomNo: newRoomNo(), type: QUICK, model, questions: setQuestions(bookIds, count) }, player, opponent)
    }

    const search = () => {
      clearTimeout(robotTimer)
      const [person] = [...this.waiting].find(([other, wanted]) => other !== player && other.isOnline && wanted === model) ?? []
      if (person) start(person)
      else robotTimer = setTimeout(() => player.isOnline && start(robot), robotAfter)
    }

    player.turnTo({
      resume: search,
      hear: (_, { code }) => LEAVING.includes(code) && player.turnTo(),
      leave: () => {
        clearTimeout(robotTimer)
        this.waiting.delete(player)
      },
    })
    this.waiting.set(player, model)
    // Each face on the radar delays the game's opening: with one for everybody, two people begin together.
    player.tell(Code.WAITING_PLAYERS, [shown(robot, model, ROBOT)])
    search()
  }
}

const commonLobby = new Lobby()
const ownLobbies = new Map<number, Lobby>()

export const lobbyOf = (userId: number) => ownLobbies.get(userId) ?? commonLobby

/** These users meet only each other from now on. */
export function setApart(userIds: number[], rules: LobbyRules) {
  const lobby = new Lobby(rules)
  for (const id of userIds) ownLobbies.set(id, lobby)
}
