import dayjs from 'dayjs'
import type { PkBattleDetail, PkBattlePlayer, PkSubmitRequest } from '@/api/pk'
import { wordById } from '../../content'
import { Refusal } from '../../refusal'
import { parentWithId, saveState, state, type Parent } from '../../state'
import { grantCoins, learnerOf, timeOn, today } from '../ledger'
import { BATTLE, noteMistakes } from '../mistakes'
import { unguessableId } from '../sharing'
import { battleIn, battlesOf, dayOf, finishedBattlesOf, scoreOf, winnerOf, type Battle, type Contestant, type Seat } from './records'
import { rewardFor, STAKE } from './rewards'
import { standingOf } from './seasons'

export { CLASSMATES, QUICK, type Contestant } from './records'

/* A battle from its first question on: it is started, and then either finished or called off. */

const MOST_POINTS = 10
/** No battle takes so many minutes: one that still runs by then was lost with its phones. */
const LONGEST_BATTLE = 5

/** Nobody sits behind a robot. */
const parentAt = ({ id }: Contestant) => parentWithId(id)

/** It is all that an invitation or a shared result needs. As on other servers it is any text, which addresses must escape. */
export const newRoomNo = () => `PK/${unguessableId()}+%41&b=?#`

export function contestantOf(parent: Parent): Contestant {
  const { userName, imagePath } = learnerOf(parent)
  return { id: parent.id, name: userName, imagePath, sort: standingOf(parent).sort }
}

type Opening = Pick<Battle, 'roomNo' | 'type' | 'wordIds'> & { players: [Contestant, Contestant] }

/** Takes the stakes. Classmates may play without a coin, so who can't pay plays for experience alone. */
export function startBattle({ players, ...battle }: Opening, day = today()) {
  if (battleIn(battle.roomNo)) return
  const seatFor = ({ id, name, imagePath, sort }: Contestant): Seat => {
    const seat = { id, name, imagePath, sort, stake: 0, points: [], coins: 0, exp: 0 }
    const parent = parentAt(seat)
    if (!parent) return seat
    parent.battleRooms.push(battle.roomNo)
    if (parent.coins >= STAKE) seat.stake = STAKE
    grantCoins(parent, -seat.stake, '参与单词PK', day)
    return seat
  }
  state.battles[battle.roomNo] = { ...battle, stage: 'running', time: timeOn(day), seats: [seatFor(players[0]), seatFor(players[1])] }
  saveState()
}

/** Ends a running battle without a result. Only who walked out of it loses the stake. */
export function callOffBattle(roomNo: string, leaverId?: number) {
  const battle = battleIn(roomNo)
  if (battle?.stage !== 'running') return
  battle.stage = 'calledOff'
  for (const seat of battle.seats.filter(({ id }) => id !== leaverId)) {
    seat.excused = true
    const parent = parentAt(seat)
    if (parent) grantCoins(parent, seat.stake, '单词PK学币返还')
  }
  saveState()
}

export function callOffLostBattles(parent: Parent) {
  for (const { roomNo, time } of battlesOf(parent)) if (dayjs().diff(time, 'minute') >= LONGEST_BATTLE) callOffBattle(roomNo)
}

function winsInARow(parent: Parent) {
  const battles = finishedBattlesOf(parent)
  return battles.length - 1 - battles.findLastIndex((battle) => winnerOf(battle) !== parent.id)
}

/** Records each seat's points, pays the rewards and fills the notebooks. */
export function finishBattle(battle: Battle, pointsOf: (seat: Seat) => number[]) {
  battle.stage = 'finished'
  for (const seat of battle.seats) seat.points = pointsOf(seat)
  const winnerId = winnerOf(battle)
  for (const seat of battle.seats) {
    const parent = parentAt(seat)
    if (!parent) continue
    const outcome = winnerId === null ? 'draw' : winnerId === seat.id ? 'win' : 'lose'
    Object.assign(seat, rewardFor(outcome, seat.stake, winsInARow(parent)))
    grantCoins(parent, seat.coins, outcome === 'win' ? '单词PK胜利' : '单词PK平局', dayOf(battle))
    const missed = battle.wordIds.filter((_, index) => !seat.points[index])
    noteMistakes(parent, BATTLE, missed, dayOf(battle))
  }
}

/** The phone reports the points; whatever it says, a question brings between none and ten. */
function pointsIn(answers: PkSubmitRequest['answers1'], wordIds: number[]) {
  return wordIds.map((id) => {
    const score = answers.find((answer) => Number(answer?.wordId) === id)?.score
    return Math.min(Math.max(Math.round(Number(score)) || 0, 0), MOST_POINTS)
  })
}

/** Both players report the same battle, each with their own answers first. The earlier report counts. */
export function submitBattle(parent: Parent, { roomNo, answers1, answers2 }: PkSubmitRequest) {
  const battle = battleIn(String(roomNo))
  if (!battle?.seats.some(({ id }) => id === parent.id)) throw new Refusal('没有找到这场对战')
  if (battle.stage === 'calledOff') throw new Refusal('本局对战已取消')
  if (!Array.isArray(answers1) || !Array.isArray(answers2)) throw new Refusal('对战记录不完整')
  if (battle.stage === 'running') finishBattle(battle, ({ id }) => pointsIn(id === parent.id ? answers1 : answers2, battle.wordIds))
}

const playerAt = ({ id, name, imagePath, sort, coins, exp }: Seat): PkBattlePlayer => ({
  userId: id,
  playerName: name,
  imagePath,
  sort,
  integral: coins,
  exp,
})

/** Empty for a room without a finished battle. */
export function detailOf(roomNo?: string): Partial<PkBattleDetail> {
  const battle = battleIn(roomNo)
  if (battle?.stage !== 'finished') return {}
  const [first, second] = battle.seats
  return {
    roomNo,
    player1: playerAt(first),
    player2: playerAt(second),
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
