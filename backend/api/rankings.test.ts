/*
 * Checks the word and city rankings, the medals and the binding of regions through requests of
 * separate test clients. Before every test the shared lists are emptied and the clock is set to
 * noon on 10 January 2027, so that day, week and year have known limits. The first group writes
 * words straight into the ledger with learner and reads the boards back; the second gives a parent
 * a role with shareholder and reads success or refusal from the message of the answer.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { RegionNode } from '@/api/parent'
import type { PkDailyRank } from '@/api/pk'
import type { BoundRegion } from '@/api/regionBinding'
import type { CityRankBoard, MedalLadder, WordRankBoard } from '@/api/studyCentre'
import type { MemberRole } from '@/store/account'
import { newDemoParent } from '../demo'
import { addStudy } from '../rules/ledger'
import { demoRankings } from '../rules/rankings/demo'
import { state } from '../state'
import { newClient } from '../testing'

type Client = ReturnType<typeof newClient>

beforeEach(() => {
  // The clients share this state: a parent left over from an earlier test would take a place on
  // the boards or keep a region occupied.
  Object.assign(state, { parents: [], classmateIds: [], classmatesStudiedOn: undefined })
  // A Sunday: the week began on 4 January.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2027, 0, 10, 12) })
})
afterEach(() => vi.useRealTimers())

function learner(days: Record<string, number>, city?: string) {
  const client = newClient()
  // Without a city the && gives undefined, which Object.assign skips, so the profile stays as it
  // was created.
  Object.assign(client.parent.profile, city && { city, cityName: `城${city}` })
  for (const [day, newWords] of Object.entries(days)) addStudy(client.parent, { newWords }, day)
  return client
}

const boardOf = async ({ get }: Client, period: string) => (await get<WordRankBoard>(`/studyCentre/selectWordNumStudy${period}`)).data

describe('boards', () => {
  test('each ranking counts the words of its period; without words there is no rank', async () => {
    learner({ '2027-01-10': 30 })
    const own = learner({ '2026-12-31': 400, '2027-01-03': 50, '2027-01-04': 20 })
    // No words on 10 January means sort 0, while the other learner's 30 still stand in the list.
    expect(await boardOf(own, 'Today')).toMatchObject({ sort: 0, num: 0, wordNumStudyVOList: [{ num: 30 }] })
    // Only the 20 words of 4 January fall in this week, fewer than 30, hence second place; the 50
    // of 3 January belong to the week before.
    expect(await boardOf(own, 'Week')).toMatchObject({ sort: 2, num: 20 })
    // 50 + 20 = 70 words fall in 2027 and beat 30; the 400 of 31 December 2026 are left out.
    expect(await boardOf(own, 'Year')).toMatchObject({ sort: 1, num: 70, lvName: '英勇小将' })
  })

  test('a city gets the words of all its learners', async () => {
    learner({ '2027-01-10': 30 }, '310100')
    learner({ '2026-05-01': 25 }, '330100')
    learner({ '2027-01-10': 99 })
    const { data } = await learner({ '2027-01-10': 10 }, '330100').get<CityRankBoard>('/studyCentre/selectWordCity')
    // The own 10 and the 25 of May 2026 make 35 for 330100, ahead of 30 for 310100, so old words
    // count here too. The 99 words of the learner without a city add no third entry.
    expect(data).toMatchObject({ sort: 1, totalWordCount: 35, wordStudyCityVOList: [{ lat: 30.27, lng: 120.16 }, { sort: 2 }] })
  })

  test.each<[string, (client: Client) => Promise<[name: string, figure: number][]>]>([
    ['words', async (client) => (await boardOf(client, 'Today')).wordNumStudyVOList.map(({ userName, num }) => [userName, num])],
    [
      'battles',
      async ({ get }) =>
        (await get<PkDailyRank>('/pk/getDailyRank?type=1')).data.rankList.map(({ name, totalScore }) => [name, totalScore]),
    ],
  ])(
    "the day's ranking of %s grows from morning to evening, also on the first day after the server was off for months",
    async (_, rowsFor) => {
      newDemoParent('13600000001')
      // Date rolls day 400 of January 2027 over to 4 February 2028, which makes the long pause
      // after day 14.
      for (const day of [11, 12, 13, 14, 400]) {
        const figures = new Map<string, number>()
        const sizes = []
        for (const hour of [0, 9, 12, 15, 21]) {
          vi.setSystemTime(new Date(2027, 0, day, hour, 10))
          for (const [name, figure] of await rowsFor(learner({}))) {
            // A name that is new on this day needs at least 1; a known name may not fall below its
            // last figure.
            expect(figure).toBeGreaterThanOrEqual(figures.get(name) ?? 1)
            figures.set(name, figure)
          }
          sizes.push(figures.size)
        }
        // The map only grows, so five different sizes mean that new names joined between every two
        // readings.
        expect(new Set(sizes).size).toBe(5)
        expect(sizes[0]).toBe(0)
        expect(sizes[4]).toBeGreaterThan(20)
      }
    },
  )

  test('adding the demo data twice does not change the figures of the simulated classmates', async () => {
    const own = learner({})
    demoRankings()
    const first = await boardOf(own, 'Week')
    demoRankings()
    expect(await boardOf(own, 'Week')).toEqual(first)
  })

  test('a medal is unlocked with exactly the number of words that it needs', async () => {
    const { data } = await learner({ '2027-01-10': 500 }).get<MedalLadder>('/studyCentre/findUserMedalConfigList')
    expect(data).toMatchObject({ name: '闪耀新星', num: 500 })
    // One digit per medal in list order: 500 words unlock the first three and none of the other
    // seven.
    expect(data.userMedalVOList.map(({ status }) => status).join('')).toBe('1110000000')
  })
})

describe('regions', () => {
  function shareholder(roleId: MemberRole) {
    const { parent, get, post } = newClient()
    parent.profile.roleId = roleId
    return {
      get,
      bind: async (type: string, regionCode: string | number) => (await post('/parent/bindAddress', { type, regionCode })).msg,
      change: async (id: number, regionCode: string) => (await post('/parent/updateBindAddress', { id, regionCode })).msg,
      bound: async () => (await get<BoundRegion[]>('/parent/getParentBindAddress')).data,
    }
  }

  // Role 3 is refused type 3, role 4 type 2 and role 5 type 1. In the fourth row the role fits,
  // but 330000 is a province and not a district; in the fifth the type lies outside 1 to 3.
  test.each([
    [3, '3', '330106', '当前身份暂不支持绑定该级别的地区'],
    [4, '2', '330100', '当前身份暂不支持绑定该级别的地区'],
    [5, '1', '330000', '当前身份暂不支持绑定该级别的地区'],
    [4, '3', '330000', '地区不存在'],
    [6, '4', '330106', '地区级别不正确'],
  ] as const)('role %i cannot bind type %s with %s', async (role, type, code, refusal) => {
    const own = shareholder(role)
    expect(await own.bind(type, code)).toBe(refusal)
    expect(await own.bound()).toEqual([])
  })

  test('a district can be bound by one shareholder and not changed; repeating the request does no harm', async () => {
    const [own, other] = [shareholder(4), shareholder(6)]
    await own.bind('3', '330106')
    expect(await own.bind('3', '330106')).toBe('操作成功')
    expect(await own.bind('3', '330102')).toBe('该级别的地区已经绑定过了')
    expect(await other.bind('3', '330106')).toBe('该地区已被绑定')
    expect(await own.change((await own.bound())[0]!.id, '330102')).toBe('省份和区县不支持更换')
    expect(await own.bound()).toMatchObject([{ type: 3, regionName: '西湖区' }])
  })

  test('the shareholder can change the bound city once; the previous city is free again', async () => {
    const own = shareholder(5)
    await own.bind('2', 330100)
    const { id } = (await own.bound())[0]!
    // Someone else's binding is answered as if its id did not exist.
    expect(await shareholder(6).change(id, '330200')).toBe('绑定记录不存在')
    await own.change(id, '330200')
    expect(await own.change(id, '330300')).toBe('城市只能更换一次')
    expect(await own.bound()).toMatchObject([{ regionCode: 330200, oldRegionCode: 330100 }])
    const cities = (await own.get<RegionNode[]>('/parent/getSysRegion')).data.flatMap(({ childList = [] }) => childList)
    // Regions without children count as an empty list. If the change had not released 330100, two
    // cities would be occupied here.
    expect(cities.filter(({ occupy }) => occupy)).toMatchObject([{ regionName: '宁波市' }])
  })
})
