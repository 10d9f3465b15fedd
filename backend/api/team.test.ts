/*
 * Tests invitations, the rewards for them, the teams that paying friends form, and the rankings.
 * Friends accept invitations through the endpoint, but purchases are entered directly in the
 * rules, which skips payment and lets a test choose the day. Most tests build a small chain of
 * parents and then look at it as one of them would. Accounts of earlier tests may still be in the
 * rankings, so those tests look for single rows or for growth instead of exact lists. Some tests
 * move the clock, and the hook after each test resets it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { InvitationRecord, PastTeam, ReferralStatistics, ReferredMember, TeamMember } from '@/api/group'
import type { InvitationRank, UserProfile } from '@/api/parent'
import type { Paged } from '@/api/records'
import { newDemoParent, newDemoShareholder } from '../demo'
import { addPastCourseOrder } from '../rules/courses/orders'
import { today } from '../rules/ledger'
import { sum } from '../rules/sum'
import { invitationRecordsOf, statisticsOf } from '../rules/team/referrals'
import { balanceOf } from '../rules/wallet/money'
import { newClient } from '../testing'

type Client = ReturnType<typeof newClient>

/**
 * Returns the message of the answer, also on success. By default friends bind themselves; the
 * third argument tries to bind someone else.
 */
const accept = async (friend: Client, inviter: Client, descendantId = friend.parent.id) =>
  (await friend.post('/parent/addTemporaryUserRelation', { ancestorId: inviter.parent.id, descendantId })).msg

async function invitedBy(inviter: Client) {
  const friend = newClient()
  await accept(friend, inviter)
  return friend
}

/**
 * Records a paid course of 4 lessons. With an `inviterId`, the order itself names the inviter,
 * without an accepted invitation before it.
 */
function buy({ parent }: Client, inviterId?: number, day = today()) {
  const student = { id: 0, name: '小明', phone: parent.phone, formal: false, isDefault: false }
  addPastCourseOrder(parent, day, { variantId: 21, num: 4, student, inviterId })
}

const ask = async <Data>(client: Client, path: string) => (await client.get<Data>(`/parent/${path}`)).data
/**
 * Type 0 lists friends who have paid and type 1 those whose invitation is still open or has
 * expired.
 */
const records = async (client: Client, type: number) =>
  (await ask<Paged<InvitationRecord>>(client, `group/getInvitationRecord?type=${type}`)).list

afterEach(() => vi.useRealTimers())

test('parents can accept an invitation only for themselves, only one, and not from members of their own team', async () => {
  const inviter = newClient()
  const friend = await invitedBy(inviter)
  // Builds the chain inviter, friend, third, so third belongs to the inviter's team indirectly.
  const third = await invitedBy(friend)
  expect(await accept(newClient(), inviter, friend.parent.id)).toBe('只能为自己绑定推荐人')
  expect(await accept(third, inviter)).toBe('您已有推荐人')
  for (const own of [inviter, third]) expect(await accept(inviter, own)).toBe('不能绑定自己或自己的团队成员')
  // The order names a member of the buyer's own team as inviter. That is not rewarded either, so
  // the balance stays 0.
  buy(inviter, third.parent.id)
  expect(balanceOf(third.parent)).toBe(0)
  // Accepting the same inviter again succeeds but adds no second record.
  expect(await accept(friend, inviter)).toBe('操作成功')
  expect(await records(inviter, 1)).toHaveLength(1)
})

test('an invitation expires after 15 minutes unless the friend buys a course; the inviter is rewarded once', async () => {
  const inviter = newClient()
  const [payer, idler] = [await invitedBy(inviter), await invitedBy(inviter)]
  const { invitePhone, endTime } = await ask<UserProfile>(idler, 'getUserInfo')
  expect(invitePhone).toBe(inviter.parent.phone)
  // With 0 digits, `toBeCloseTo` allows a difference of less than half a minute, enough for the
  // time the requests take.
  expect((new Date(endTime!).getTime() - Date.now()) / 60_000).toBeCloseTo(15, 0)
  buy(payer)
  // A second course of the same friend; the balance below still shows a single reward.
  buy(payer)
  // One minute past the limit. The purchase after it comes too late to count for the inviter.
  vi.setSystemTime(Date.now() + 16 * 60_000)
  buy(idler)

  // Amounts are in hundredths: 1_00 is the 1 that the record shows as `changePoint`.
  expect(balanceOf(inviter.parent)).toBe(1_00)
  expect(await records(inviter, 0)).toMatchObject([{ phone: payer.parent.phone, changePoint: 1 }])
  expect(await records(inviter, 1)).toMatchObject([{ phone: idler.parent.phone, endTime }])
  expect(await ask(inviter, 'group/getDataStatistics')).toMatchObject({ directRecommendation: 1 })
  expect(await ask(payer, 'getUserInfo')).toMatchObject({ invitePhone })
  expect(await ask(idler, 'getUserInfo')).not.toHaveProperty('invitePhone')
  // An expired invitation no longer binds, so the friend is free to accept another.
  expect(await accept(idler, payer)).toBe('操作成功')
})

test('the figures, lists and class hours include invited parents and those whom they have invited, but no others', async () => {
  const top = newClient()
  const direct = await invitedBy(top)
  const indirect = await invitedBy(direct)
  const distant = await invitedBy(indirect)
  // The roles are set by hand, to show that role 2 is counted as a VIP and role 4 as a co-founder.
  direct.parent.profile.roleId = 2
  indirect.parent.profile.roleId = 4
  buy(indirect)
  // From the top, one parent is direct and one indirect. The distant one is three steps away and
  // appears in no figure.
  expect(await ask<ReferralStatistics>(top, 'group/getDataStatistics')).toEqual({
    ...{ directRecommendation: 1, directRecommendationVip: 1, directRecommendationCoFounder: 0 },
    ...{ indirectRecommendation: 1, vip: 1, coFounder: 1 },
  })
  const { data } = await top.post<Paged<ReferredMember>>('/parent/group/getTeamData', { type: 1 })
  expect(data.list).toMatchObject([{ id: indirect.parent.id, roleName: '一星股东' }])

  const hours = (viewer: Client, { parent }: Client) => ask(viewer, `goods/getClassHourNum?parentId=${parent.id}&phone=${parent.phone}`)
  expect(await hours(top, indirect)).toMatchObject({ num: 4, useNum: 0, studentList: [{}] })
  // Hours are visible two steps down at most, and not upwards: both of these requests get null.
  expect([await hours(top, distant), await hours(direct, top)]).toEqual([null, null])
})

test('six paying friends form a team, which is announced once; a friend who has not paid is moved to the next team', async () => {
  const leader = newClient()
  const waiting = await invitedBy(leader)
  // These friends never accepted an invitation; their orders name the leader.
  for (let count = 0; count < 6; count++) buy(newClient(), leader.parent.id)

  // Six rewards of 1.00 and 8.80 for the full team: 6_00 + 8_80 = 14_80.
  expect(balanceOf(leader.parent)).toBe(14_80)
  const [past] = (await ask<Paged<PastTeam>>(leader, 'group/getHistoryTeamInfo')).list
  // The leader counts as a member, so six friends make seven.
  expect(past).toMatchObject({ memberCount: 7, contributionValue: 60 })
  expect(await ask(leader, 'group/getTeamMessage')).toMatchObject({ teamNum: past!.teamNum, phone: leader.parent.phone, money: 8.8 })
  expect(await ask(leader, 'group/getTeamMessage')).toBeNull()
  // The new team starts with the leader again, followed by the friend who hasn't paid.
  expect(await ask<TeamMember[]>(leader, 'group/getTeamInfo')).toMatchObject([{ id: leader.parent.id }, { id: waiting.parent.id }])
})

test('the rankings by invitations count those of this month, or all', async () => {
  const inviter = newClient()
  buy(newClient(), inviter.parent.id, '2020-01-31')
  const friend = await invitedBy(inviter)
  // The index serves as the type: type 0 counts this month and expects 1, type 1 counts all and
  // expects 2, including the order from 2020. The friend, who hasn't bought anything, counts in
  // neither.
  for (const [type, num] of [1, 2].entries()) {
    const ranking = await ask<InvitationRank[]>(friend, `group/getInvitationRankingList?type=${type}`)
    expect(ranking).toContainEqual(expect.objectContaining({ id: inviter.parent.id, num }))
    expect(ranking.map((row) => row.num)).toEqual(ranking.map((row) => row.num).sort((one, other) => other - one))
    // The viewer's own row comes last and has no rank without invitations.
    expect(ranking.at(-1)).toMatchObject({ id: friend.parent.id, num: 0, panKing: null })
  }
})

test('the simulated classmates invite others every month', async () => {
  newDemoParent('13600000004')
  const ranked = async (type: number) => {
    const ranking = await ask<InvitationRank[]>(newClient(), `group/getInvitationRankingList?type=${type}`)
    // Drops the last row, which belongs to the newly created viewer.
    return ranking.slice(0, -1).map(({ num }) => num!)
  }
  let before = 0
  // Months count from 0 in `Date`, so these are February to April. The total has to grow at each
  // of the twelve moments, and on the first of a month more than ten parents must already be
  // ranked.
  for (const month of [1, 2, 3]) {
    for (const date of [1, 8, 15, 22]) {
      vi.setSystemTime(new Date(2036, month, date, 21))
      expect((await ranked(0)).length).toBeGreaterThan(10)
      const total = sum(await ranked(1))
      expect(total).toBeGreaterThan(before)
      before = total
    }
  }
})

test('every demo account has a team of its own, and its rewards are in the balance', () => {
  // Both accounts exist before the first is checked, so figures that leaked from one into the
  // other would show.
  for (const parent of [newDemoParent('13600000001'), newDemoParent('13600000002')]) {
    expect(statisticsOf(parent)).toMatchObject({ directRecommendation: 11, indirectRecommendation: 4 })
    expect(invitationRecordsOf(parent, 'pending')).toHaveLength(3)
    expect(balanceOf(parent)).toBe(568_80)
  }
  expect(statisticsOf(newDemoShareholder('13600000003')).directRecommendation).toBe(5)
})
