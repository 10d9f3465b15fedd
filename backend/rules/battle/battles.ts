import dayjs from 'dayjs'
import type { PkBattleDetail, PkBattlePlayer, PkSubmitRequest } from '@/api/pk'
import { wordById } from '../../content'
import { Refusal } from '../../refusal'
import { parentWithId, saveState, state, type Parent } from '../../state'
import { grantCoins, nameAndAvatarOf, timeOn, today } from '../ledger'
import { BATTLE_NOTEBOOK, noteMistakes } from '../mistakes'
import { unguessableId } from '../sharing'
import { battleIn, battlesOf, dayOf, finishedBattlesOf, scoreOf, winnerOf, type Battle, type Contestant, type Seat } from './records'
import { rewardFor, STAKE } from './rewards'
import { standingOf } from './seasons'

export { INVITED, QUICK, type Contestant } from './records'

/* Starts battles, and finishes them or calls them off. */

const MAX_POINTS = 10
export const QUESTION_COUNT = 10
/**
 * A battle that runs for longer was abandoned, for example because both apps were closed. Ten questions take at most two minutes, or about
 * five if the players keep leaving the app.
 */
const MAX_BATTLE_MINUTES = 5

/** Returns undefined for a robot. */
const findParent = ({ id }: Contestant) => parentWithId(id)

/**
 * Returns a new room's number. It can't be guessed, as its link opens the invitation or the result. The special characters test
 * whether the app escapes it in addresses.
 */
export const newRoomNo = () => `PK/${unguessableId()}+%41&b=?#`

export function contestantOf(parent: Parent): Contestant {
  const { userName, imagePath } = nameAndAvatarOf(parent)
  return { id: parent.id, name: userName, imagePath, sort: standingOf(parent).sort }
}

type Opening = Pick<Battle, 'roomNo' | 'type' | 'wordIds'> & { players: [Contestant, Contestant] }

/**
 * Stores a new battle and takes both players' stakes. A player with too few coins, which the app allows in invited battles, stakes
 * nothing.
 */
export function startBattle({ players, ...battle }: Opening, day = today()) {
  if (battleIn(battle.roomNo)) return
  const takeSeat = ({ id, name, imagePath, sort }: Contestant): Seat => {
    const seat = { id, name, imagePath, sort, stake: 0, points: [], coins: 0, exp: 0 }
    const parent = findParent(seat)
    if (!parent) return seat
    parent.battleRooms.push(battle.roomNo)
    if (parent.coins >= STAKE) seat.stake = STAKE
    grantCoins(parent, -seat.stake, '参与单词PK', day)
    return seat
  }
  state.battles[battle.roomNo] = { ...battle, stage: 'running', time: timeOn(day), seats: [takeSeat(players[0]), takeSeat(players[1])] }
  saveState()
}

/** Ends a running battle without a result. The stakes are given back, but not to the player who left on purpose (`leaverId`). */
export function callOffBattle(roomNo: string, leaverId?: number) {
  const battle = battleIn(roomNo)
  if (battle?.stage !== 'running') return
  battle.stage = 'calledOff'
  for (const seat of battle.seats.filter(({ id }) => id !== leaverId)) {
    seat.excused = true
    const parent = findParent(seat)
    if (parent) grantCoins(parent, seat.stake, '单词PK学币返还')
  }
  saveState()
}

export function callOffAbandonedBattles(parent: Parent) {
  for (const { roomNo, time } of battlesOf(parent)) if (dayjs().diff(time, 'minute') >= MAX_BATTLE_MINUTES) callOffBattle(roomNo)
}

function winsInARow(parent: Parent) {
  const battles = finishedBattlesOf(parent)
  return battles.length - 1 - battles.findLastIndex((battle) => winnerOf(battle) !== parent.id)
}

/** Stores each player's points, pays the rewards and adds the missed words to the notebooks. */
export function finishBattle(battle: Battle, pointsOf: (seat: Seat) => number[]) {
  battle.stage = 'finished'
  for (const seat of battle.seats) seat.points = pointsOf(seat)
  const winnerId = winnerOf(battle)
  for (const seat of battle.seats) {
    const parent = findParent(seat)
    if (!parent) continue
    const outcome = winnerId === null ? 'draw' : winnerId === seat.id ? 'win' : 'lose'
    Object.assign(seat, rewardFor(outcome, seat.stake, winsInARow(parent)))
    grantCoins(parent, seat.coins, outcome === 'win' ? '单词PK胜利' : '单词PK平局', dayOf(battle))
    const missed = battle.wordIds.filter((_, index) => !seat.points[index])
    noteMistakes(parent, BATTLE_NOTEBOOK, missed, dayOf(battle))
  }
}

/** Returns the reported points of each question, limited to 0 to 10. */
function pointsIn(answers: PkSubmitRequest['answers1'], wordIds: number[]) {
  return wordIds.map((id) => {
    const score = answers.find((answer) => Number(answer?.wordId) === id)?.score
    return Math.min(Math.max(Math.round(Number(score)) || 0, 0), MAX_POINTS)
  })
}

/** Finishes a battle when the first of its two players reports it. `answers1` are the reporting player's own. */
export function submitBattle(parent: Parent, { roomNo, answers1, answers2 }: PkSubmitRequest) {
  const battle = battleIn(String(roomNo))
  if (!battle?.seats.some(({ id }) => id === parent.id)) throw new Refusal('没有找到这场对战')
  if (battle.stage === 'calledOff') throw new Refusal('本局对战已取消')
  if (!Array.isArray(answers1) || !Array.isArray(answers2)) throw new Refusal('对战记录不完整')
  if (battle.stage === 'running') finishBattle(battle, ({ id }) => pointsIn(id === parent.id ? answers1 : answers2, battle.wordIds))
}

const toPlayer = ({ id, name, imagePath, sort, coins, exp }: Seat): PkBattlePlayer => ({
  userId: id,
  playerName: name,
  imagePath,
  sort,
  integral: coins,
  exp,
})

/** Returns the result of a battle; an empty object if there is no finished battle with this number. */
export function detailOf(roomNo?: string): Partial<PkBattleDetail> {
  const battle = battleIn(roomNo)
  if (battle?.stage !== 'finished') return {}
  const [first, second] = battle.seats
  return {
    roomNo,
    player1: toPlayer(first),
    player2: toPlayer(second),
    player1TotalScore: scoreOf(first),
    player2TotalScore: scoreOf(second),
    winnerId: winnerOf(battle),
    questionRecordList: battle.wordIds.map((id, index) => ({
      wordName: wordById(id)?.name ?? '',
      wordParaphrase: wordById(id)?.paraphrase ?? '',
      player1Score: first.points[index]!,
      player2Score: second.points[index]!,
    })),
  }
}
