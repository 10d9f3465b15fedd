import { afterEach, describe, expect, it, vi } from 'vitest'
import type { PkBattleDetail, PkDailyRank, PkHomepageData, PkSettlement, PkUserRecord } from '@/api/pk'
import type { Paged } from '@/api/records'
import type { WordMistakes } from '@/api/wordGroupRecord'
import { backend } from '../app'
import { books, groupsOf } from '../content'
import { newDemoParent } from '../demo'
import { callOffBattle, CLASSMATES, contestantOf, newRoomNo, QUICK, startBattle } from '../rules/battle/battles'
import { state } from '../state'
import { newClient } from '../testing'

type Client = ReturnType<typeof newClient>

const [book, otherBook] = books.map(({ id }) => id)
const wordIds = groupsOf(books[0]!)[0]!
  .words.slice(0, 3)
  .map(({ id }) => id)
const newPlayers = (coins = 10) => [newClient({ coins, bookId: book }), newClient({ coins, bookId: book })] as const

function begin(one: Client, other: Client, type: 1 | 2 = QUICK) {
  const roomNo = newRoomNo()
  startBattle({ roomNo, type, wordIds, players: [contestantOf(one.parent), contestantOf(other.parent)] })
  return roomNo
}

const answers = (points: number[]) => points.map((score, index) => ({ wordId: wordIds[index], score }))
const submit = (client: Client, roomNo: string, own: number[], other: number[]) =>
  client.post('/pk/submit', { roomNo, answers1: answers(own), answers2: answers(other) })
const beat = (winner: Client, loser: Client, type?: 1 | 2) => submit(winner, begin(winner, loser, type), [10, 9, 8], [10, 0, 0])

const home = async (client: Client) => (await client.get<PkHomepageData>('/pk/getUserPkHomepageData')).data
const standing = async (client: Client) => (await client.get<PkUserRecord>('/pk/getPkUserRecord')).data.pkSeasonUserVO
const ownRank = async (client: Client, type = 1) => (await client.get<PkDailyRank>(`/pk/getDailyRank?type=${type}`)).data.selfRank
async function notebook(client: Client, bookId?: number) {
  const { data } = await client.get<Paged<WordMistakes>>(`/pk/getPkUserWordMistake?type=2&bookId=${bookId}`)
  return data.list.flatMap((group) => group.wordPronunciationVoList.map(({ wordId }) => wordId)).sort()
}

afterEach(() => vi.useRealTimers())

describe('a finished battle', () => {
  it('counts once, whoever reports it first, and anybody may see it', async () => {
    const [winner, loser] = newPlayers()
    const roomNo = begin(winner, loser)
    await submit(loser, roomNo, [9, 0, 0], [10, 9, 800])
    expect((await submit(winner, roomNo, [10, 10, 10], [0, 0, 0])).code).toBe(0)
    callOffBattle(roomNo)

    expect([winner.parent.coins, loser.parent.coins]).toEqual([12, 8])
    const reply = await backend.request(`/oku-api/pk/getRoomBattleDetail?roomNo=${encodeURIComponent(roomNo)}`)
    expect(((await reply.json()) as { data: PkBattleDetail }).data).toMatchObject({
      ...{ winnerId: winner.parent.id, player1TotalScore: 29, player2TotalScore: 9 },
      ...{ player1: { integral: 4, exp: 500 }, player2: { integral: 0, exp: 100 } },
    })
    expect(await home(winner)).toMatchObject({ pkCount: 1, pkWinCount: 1, freeCount: 10, useCount: 9 })
    expect(await ownRank(winner)).toMatchObject({ totalScore: 29, phoneHide: expect.stringMatching(/^137\*{4}\d{4}$/) })
    expect(await ownRank(winner, 2)).toBeNull()
    expect(await notebook(loser, book)).toEqual(wordIds.slice(1).sort())
    expect([await notebook(loser, otherBook), await notebook(winner, book)]).toEqual([[], []])
  })

  it('is not found by counting', () => {
    const [one, next] = [begin(...newPlayers()), begin(...newPlayers())].map((roomNo) => Number(/\d+/.exec(roomNo)))
    expect(Math.abs(next! - one!)).toBeGreaterThan(1000)
  })

  it('is reported by its players only', async () => {
    const roomNo = begin(...newPlayers())
    const stranger = newClient()
    for (const room of [roomNo, 'constructor']) expect((await submit(stranger, room, [10], [0])).code).not.toBe(0)
    expect((await stranger.get(`/pk/getRoomBattleDetail?roomNo=${encodeURIComponent(roomNo)}`)).data).toEqual({})
  })

  it('pays double from the fifth win in a row, until a draw ends the run', async () => {
    const [winner, loser] = newPlayers(100)
    for (let battle = 0; battle < 5; battle++) await beat(winner, loser)
    expect([winner.parent.coins, await standing(winner)]).toEqual([114, { sort: 2, winCount: 5, exp: 3000 }])
    await submit(winner, begin(winner, loser), [9], [9])
    await beat(winner, loser)
    expect(winner.parent.coins).toBe(116)
  })

  it('between classmates counts for no rank or ranking, and needs no coins', async () => {
    const [winner, loser] = newPlayers(1)
    await beat(winner, loser, CLASSMATES)
    expect([winner.parent.coins, loser.parent.coins]).toEqual([1, 1])
    expect(await home(winner)).toMatchObject({ pkWinCount: 1, useCount: 10 })
    expect([await standing(winner), await ownRank(winner)]).toEqual([{ sort: 1, winCount: 0, exp: 0 }, null])
  })
})

describe('a battle without an end', () => {
  it('costs the first leaver alone', async () => {
    const [leaver, stayer] = newPlayers()
    const roomNo = begin(leaver, stayer)
    callOffBattle(roomNo, leaver.parent.id)
    callOffBattle(roomNo, stayer.parent.id)
    expect((await submit(leaver, roomNo, [10], [0])).code).not.toBe(0)
    expect([leaver.parent.coins, stayer.parent.coins]).toEqual([8, 10])
    expect([(await home(leaver)).useCount, (await home(stayer)).useCount]).toEqual([9, 10])
  })

  it('is paid back once nobody can be playing it any more', async () => {
    const [one, other] = newPlayers()
    begin(one, other)
    await one.get('/pk/initPkDailyDate')
    expect(one.parent.coins).toBe(8)
    vi.setSystemTime(Date.now() + 6 * 60_000)
    await one.get('/pk/initPkDailyDate')
    expect([one.parent.coins, other.parent.coins]).toEqual([10, 10])
  })
})

it('a season is settled by those who fought in it, as often as they ask', async () => {
  vi.setSystemTime('2026-12-31T12:00')
  const [winner, loser] = newPlayers()
  const idler = newClient()
  await Promise.all([home(winner), home(idler), beat(winner, loser)])
  expect((await winner.post('/pk/settleRank?seasonId=202612')).code).not.toBe(0)

  vi.setSystemTime('2027-01-01T08:00')
  expect(await home(idler)).toMatchObject({ seasonId: 202701, seasonIdNow: 202701 })
  expect(await home(winner)).toMatchObject({ seasonId: 202612, seasonIdNow: 202701, useCount: 10 })
  const settle = async () => (await winner.post<PkSettlement>('/pk/settleRank?seasonId=202612')).data
  const settlement = { sortNow: 1, matchCount: 1, winCount: 1, exp: 500, integralNum: 4, rankNameNew: '闪耀青铜' }
  expect([await settle(), await settle(), winner.parent.coins]).toEqual([settlement, settlement, 12])
  expect(await home(winner)).toMatchObject({ seasonId: 202701, pkCount: 0 })
  expect(await ownRank(winner, 2)).toMatchObject({ totalScore: 27 })
})

it('all demo parents share their rivals, whose accounts they leave alone', () => {
  newDemoParent('13600000001')
  const [count, others] = [state.parents.length, JSON.stringify(state.parents)]
  newDemoParent('13600000002')
  expect(JSON.stringify(state.parents.slice(0, count))).toBe(others)
})
