/*
 * Tests battles between two players, from the first report to the settled season. The battles are
 * started directly through the rules instead of by matching players, while results, rankings and
 * mistakes go through the requests of the app. The helpers build on each other: `newPlayers` makes
 * two parents, `createBattle` starts their battle, and `submit` or `beat` reports its result.
 * Cases that depend on the day or season move the clock, which is set back after each test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { PkBattleDetail, PkDailyRank, PkHomepageData, PkSettlement, PkUserRecord } from '@/api/pk'
import type { Paged } from '@/api/records'
import type { WordMistakes } from '@/api/wordGroupRecord'
import { backend } from '../app'
import { books, groupsOf } from '../content'
import { newDemoParent } from '../demo'
import { callOffBattle, contestantOf, INVITED, newRoomNo, QUICK, startBattle } from '../rules/battle/battles'
import { state } from '../state'
import { newClient } from '../testing'

type Client = ReturnType<typeof newClient>

const [bookId, otherBookId] = books.map(({ id }) => id)
/**
 * The battles use the first three words of the first book, so a list of three scores covers a
 * whole battle.
 */
const wordIds = groupsOf(books[0]!)[0]!
  .words.slice(0, 3)
  .map(({ id }) => id)
/**
 * Both players learn the first book. Ten coins are enough for several quick battles, which cost
 * each player two at the start.
 */
const newPlayers = (coins = 10) => [newClient({ coins, bookId }), newClient({ coins, bookId })] as const

function createBattle(one: Client, other: Client, type: 1 | 2 = QUICK) {
  const roomNo = newRoomNo()
  startBattle({ roomNo, type, wordIds, players: [contestantOf(one.parent), contestantOf(other.parent)] })
  return roomNo
}

/**
 * Pairs the scores with the words by position: the second score belongs to the second word.
 */
const answers = (points: number[]) => points.map((score, index) => ({ wordId: wordIds[index], score }))
/**
 * The reporting player's own answers come first, so the same battle has its two lists swapped when
 * the opponent reports it.
 */
const submit = (client: Client, roomNo: string, own: number[], other: number[]) =>
  client.post('/pk/submit', { roomNo, answers1: answers(own), answers2: answers(other) })
/**
 * The winner gets 10 + 9 + 8 = 27 points and the loser 10, with the second and third word wrong.
 */
const beat = (winner: Client, loser: Client, type?: 1 | 2) => submit(winner, createBattle(winner, loser, type), [10, 9, 8], [10, 0, 0])

const home = async (client: Client) => (await client.get<PkHomepageData>('/pk/getUserPkHomepageData')).data
const standing = async (client: Client) => (await client.get<PkUserRecord>('/pk/getPkUserRecord')).data.pkSeasonUserVO
const ownRank = async (client: Client, type = 1) => (await client.get<PkDailyRank>(`/pk/getDailyRank?type=${type}`)).data.selfRank
async function notebook(client: Client, bookId?: number) {
  // Type 2 selects the kind of list. The ids are sorted, as the tests compare which words are in
  // it and not their order.
  const { data } = await client.get<Paged<WordMistakes>>(`/pk/getPkUserWordMistake?type=2&bookId=${bookId}`)
  return data.list.flatMap((group) => group.wordPronunciationVoList.map(({ wordId }) => wordId)).sort()
}

afterEach(() => vi.useRealTimers())

describe('a finished battle', () => {
  it('counts once, though both players report it, and guests can see it', async () => {
    const [winner, loser] = newPlayers()
    const roomNo = createBattle(winner, loser)
    // The loser reports first, so these are the scores that count. The 800 is worth no more than
    // 10: 10 + 9 + 10 = 29.
    await submit(loser, roomNo, [9, 0, 0], [10, 9, 800])
    // The second report is accepted but changes nothing. If it counted, the totals below would be
    // 30 and 0 instead of 29 and 9.
    expect((await submit(winner, roomNo, [10, 10, 10], [0, 0, 0])).code).toBe(0)
    // Calling off a battle that is already finished must not give any coins back.
    callOffBattle(roomNo)

    // Each player starts with 10 and pays 2. The winner gets 4, so 10 - 2 + 4 = 12, and the loser
    // is left with 8.
    expect([winner.parent.coins, loser.parent.coins]).toEqual([12, 8])
    // Sent without signing in, as a guest would do. The room number is encoded because it may hold
    // characters with a meaning in addresses.
    const reply = await backend.request(`/oku-api/pk/getRoomBattleDetail?roomNo=${encodeURIComponent(roomNo)}`)
    expect(((await reply.json()) as { data: PkBattleDetail }).data).toMatchObject({
      ...{ winnerId: winner.parent.id, player1TotalScore: 29, player2TotalScore: 9 },
      ...{ player1: { integral: 4, exp: 500 }, player2: { integral: 0, exp: 100 } },
    })
    // One of the ten free battles of the day is used up, so nine are left.
    expect(await home(winner)).toMatchObject({ pkCount: 1, pkWinCount: 1, freeCount: 10, useCount: 9 })
    expect(await ownRank(winner)).toMatchObject({ totalScore: 29, phoneHide: expect.stringMatching(/^137\*{4}\d{4}$/) })
    // Type 2 asks for the day before, when nobody here had played.
    expect(await ownRank(winner, 2)).toBeNull()
    // The loser scored 0 for the second and third word, so just these are noted, and only under
    // the book they belong to.
    expect(await notebook(loser, bookId)).toEqual(wordIds.slice(1).sort())
    expect([await notebook(loser, otherBookId), await notebook(winner, bookId)]).toEqual([[], []])
  })

  it("has a room number that can't be guessed from an earlier one", () => {
    // Compares the first run of digits of two room numbers made one after the other. Numbers that
    // merely count up would differ by 1.
    const [one, next] = [createBattle(...newPlayers()), createBattle(...newPlayers())].map((roomNo) => Number(/\d+/.exec(roomNo)))
    expect(Math.abs(next! - one!)).toBeGreaterThan(1000)
  })

  it('can be reported only by its players', async () => {
    const roomNo = createBattle(...newPlayers())
    const stranger = newClient()
    // "constructor" is a name that plain objects inherit, so a careless lookup by room number
    // would find something under it. It must be refused like a stranger's report.
    for (const room of [roomNo, 'constructor']) expect((await submit(stranger, room, [10], [0])).code).not.toBe(0)
    expect((await stranger.get(`/pk/getRoomBattleDetail?roomNo=${encodeURIComponent(roomNo)}`)).data).toEqual({})
  })

  it('earns twice the coins from the fifth win in a row, until a draw', async () => {
    const [winner, loser] = newPlayers(100)
    for (let battle = 0; battle < 5; battle++) await beat(winner, loser)
    // The first four wins bring 4 - 2 = 2 coins each, the fifth 8 - 2 = 6: 100 + 8 + 6 = 114. The
    // experience doubles as well: 4 × 500 + 1000 = 3000.
    expect([winner.parent.coins, await standing(winner)]).toEqual([114, { sort: 2, winCount: 5, exp: 3000 }])
    await submit(winner, createBattle(winner, loser), [9], [9])
    await beat(winner, loser)
    // The draw leaves the 114 coins as they were and ends the row, so the next win brings only 2
    // again. Had the row gone on, it would have brought 6.
    expect(winner.parent.coins).toBe(116)
  })

  it('does not count for ranks and rankings if it was among classmates, and then needs no coins', async () => {
    // One coin is less than the 2 a quick battle costs, so the case also shows that nothing is
    // charged.
    const [winner, loser] = newPlayers(1)
    await beat(winner, loser, INVITED)
    expect([winner.parent.coins, loser.parent.coins]).toEqual([1, 1])
    // The win shows up in the count of wins, but the ten battles of the day stay untouched.
    expect(await home(winner)).toMatchObject({ pkWinCount: 1, useCount: 10 })
    expect([await standing(winner), await ownRank(winner)]).toEqual([{ sort: 1, winCount: 0, exp: 0 }, null])
  })
})

describe('an unfinished battle', () => {
  it('costs only the player who leaves first', async () => {
    const [leaver, stayer] = newPlayers()
    const roomNo = createBattle(leaver, stayer)
    // The first to leave loses the 2 coins and one battle of the day. When the other leaves after
    // that, the battle is already over, so the stayer has the full 10 coins and 10 battles.
    callOffBattle(roomNo, leaver.parent.id)
    callOffBattle(roomNo, stayer.parent.id)
    expect((await submit(leaver, roomNo, [10], [0])).code).not.toBe(0)
    expect([leaver.parent.coins, stayer.parent.coins]).toEqual([8, 10])
    expect([(await home(leaver)).useCount, (await home(stayer)).useCount]).toEqual([9, 10])
  })

  it('is called off after some minutes, and both get their coins back', async () => {
    const [one, other] = newPlayers()
    createBattle(one, other)
    await one.get('/pk/initPkDailyDate')
    // The request has come too early to call off the battle, so the 2 coins paid at the start are
    // still missing.
    expect(one.parent.coins).toBe(8)
    // Nothing runs by itself when the time is up: it takes the next request of one player, and
    // that request returns the coins of both.
    vi.setSystemTime(Date.now() + 6 * 60_000)
    await one.get('/pk/initPkDailyDate')
    expect([one.parent.coins, other.parent.coins]).toEqual([10, 10])
  })
})

it('players of a season get its reward once, though the settlement can be requested again', async () => {
  // The last day of the season 202612. The time is read as local time, as it names no zone.
  vi.setSystemTime('2026-12-31T12:00')
  const [winner, loser] = newPlayers()
  const idler = newClient()
  await Promise.all([home(winner), home(idler), beat(winner, loser)])
  // A season that is still running can't be settled.
  expect((await winner.post('/pk/settleRank?seasonId=202612')).code).not.toBe(0)

  vi.setSystemTime('2027-01-01T08:00')
  // Without a battle there is nothing to settle, so the idler is in the new season at once. The
  // winner below stays in the old one until it is settled, though the new day already offers ten
  // battles again.
  expect(await home(idler)).toMatchObject({ seasonId: 202701, seasonIdNow: 202701 })
  expect(await home(winner)).toMatchObject({ seasonId: 202612, seasonIdNow: 202701, useCount: 10 })
  const settle = async () => (await winner.post<PkSettlement>('/pk/settleRank?seasonId=202612')).data
  const settlement = { sortNow: 1, matchCount: 1, winCount: 1, exp: 500, integralNum: 4, rankNameNew: '闪耀青铜' }
  // The second request gives the same settlement. The winner still has the 12 coins from after the
  // battle, 10 - 2 + 4.
  expect([await settle(), await settle(), winner.parent.coins]).toEqual([settlement, settlement, 12])
  expect(await home(winner)).toMatchObject({ seasonId: 202701, pkCount: 0 })
  // The battle was yesterday by now, so type 2 finds its 27 points, even though the season has
  // changed.
  expect(await ownRank(winner, 2)).toMatchObject({ totalScore: 27 })
})

it('adding a demo parent does not change other accounts, such as those of its opponents', () => {
  newDemoParent('13600000001')
  // The first demo parent may bring further accounts along, so the number of accounts is taken
  // after adding it. Only those are compared, as the second one adds its own at the end.
  const [count, others] = [state.parents.length, JSON.stringify(state.parents)]
  newDemoParent('13600000002')
  expect(JSON.stringify(state.parents.slice(0, count))).toBe(others)
})
