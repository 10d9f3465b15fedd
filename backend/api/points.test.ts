/*
 * Tests withdrawals and gifts of money through the requests of the app, with the clock set by
 * hand. `newOwner` gives a parent 150 yuan and a verified name and wraps the requests in short
 * functions that return just the message, balance or entry a test needs. No test waits for a
 * review: the state is read again after the clock has moved.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { UserProfile } from '@/api/parent'
import type { PointLogItem, PointsTransfer } from '@/api/points'
import type { Paged } from '@/api/records'
import type { PointWithdrawRecord } from '@/api/withdrawals'
import { digestOf } from '../rules/passwords'
import { demoRealName } from '../rules/real-name/demo'
import { changeBalance, MoneyReason } from '../rules/wallet/money'
import { newClient } from '../testing'

// A fixed start makes the dates in the log predictable. The clock is restored after each test, so
// the next one doesn't inherit a moved time.
beforeEach(() => vi.setSystemTime('2026-03-02 10:00:00'))
afterEach(() => vi.useRealTimers())

const DAY = 24 * 3600
const payPassword = digestOf('123456')
/**
 * A valid withdrawal to the bank card. Amounts in requests are in yuan, while `changeBalance`
 * counts cents; 100.1 also tests that sums with decimals come out exactly.
 */
const TO_CARD = { payPassword, withdrawType: 4, realName: '林晓', accountNo: '6222020000001237', amount: 100.1 }
const TO_WECHAT = { ...TO_CARD, withdrawType: 1, accountNo: 'linxiao', qrcodeImg: 'uploads/code.png' }

/**
 * Moves only the clock and returns at once. A negative number moves it back.
 */
const wait = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

/** Adds a parent with a verified real name and 150 yuan. */
function newOwner() {
  const { parent, get, post } = newClient({ payPassword })
  // The card and the name in `TO_CARD` have to agree with what this enters, or the withdrawals are
  // refused.
  demoRealName(parent)
  changeBalance(parent, 150_00, MoneyReason.Adjustment)
  return {
    parent,
    withdraw: async (body: object) => (await post('/parent/points/applyPointWithdraw', body)).msg,
    give: (points: string, digest = payPassword) =>
      post<string>(`/parent/points/createPointsTransfer?points=${points}&payPassword=${digest}`),
    receive: async (code: string) => (await post(`/parent/points/usedPointsTransfer?code=${code}`)).msg,
    balance: async () => (await get<UserProfile>('/parent/getUserInfo')).data.points,
    log: async () => (await post<Paged<PointLogItem>>('/parent/points/getPointsList', {})).data.list,
    withdrawal: async () => (await get<Paged<PointWithdrawRecord>>('/parent/points/getPointWithdrawList')).data.list[0]!,
    gift: async () => (await get<Paged<PointsTransfer>>('/parent/points/getPointsTransfer')).data.list[0]!,
  }
}

test('a withdrawal is deducted at once, then approved, then paid', async () => {
  const { withdraw, withdrawal, balance, log } = newOwner()
  await withdraw(TO_CARD)
  // Read 0, 5, 10 and 15 seconds after the request: new, approved, paid, and still paid. The
  // balance is 150 - 100.1 = 49.9 from the first reading on.
  for (const status of [0, 1, 3, 3]) {
    expect(await withdrawal()).toMatchObject({ status, amount: 100.1, withdrawType: 4, rejectReason: '' })
    expect(await balance()).toBe(49.9)
    wait(5)
  }
  // The latest entry comes first; the last one, of type 5, is the opening balance.
  expect(await log()).toMatchObject([{ type: 7, changePoint: -100.1 }, { type: 5 }])
})

test('a withdrawal of 44 yuan is refused; the money is returned once, dated at the time of the review', async () => {
  const { withdraw, withdrawal, balance, log } = newOwner()
  await withdraw({ ...TO_WECHAT, amount: 44 })
  // No request is made for a whole day, so the review is caught up on only by the next one.
  wait(DAY)
  // The balance is read before the withdrawal, so reading it must be enough to bring the money
  // back: 150 - 44 + 44.
  expect(await balance()).toBe(150)
  expect(await withdrawal()).toMatchObject({ status: 2, rejectReason: expect.stringContaining('核验未通过') })
  // The return is dated five seconds after the withdrawal, when the review was due, and not a day
  // later, when it was noticed. A single entry of type 15 shows that it happened once.
  expect(await log()).toMatchObject([{ type: 15, changePoint: 44, createTime: '2026-03-02 10:00:05' }, { type: 7 }, { type: 5 }])
})

// Each row spoils one thing in a valid withdrawal. 150.01 is a single cent above the balance, and
// 1.001 has one decimal too many.
test.each([
  [{ ...TO_CARD, payPassword: digestOf('') }, '支付密码错误'],
  [{ ...TO_CARD, amount: 150.01 }, '余额不足'],
  [{ ...TO_CARD, amount: -5 }, '请输入正确的金额'],
  [{ ...TO_CARD, amount: 1.001 }, '金额最多保留两位小数'],
  [{ ...TO_CARD, accountNo: '6217000000008884' }, '请先在实名认证中绑定银行卡'],
  [{ ...TO_CARD, withdrawType: 3 }, '不支持该提现方式'],
  [{ ...TO_WECHAT, realName: '李明' }, '收款人须与实名信息一致'],
  [{ ...TO_WECHAT, qrcodeImg: '' }, '请上传收款码'],
])('the withdrawal %j is refused: %s', async (body, message) => {
  const { withdraw, parent } = newOwner()
  const before = JSON.stringify(parent)
  expect(await withdraw(body)).toBe(message)
  // The parent is compared as a whole, so a refusal may not change the balance, the log or
  // anything else stored there.
  expect(JSON.stringify(parent)).toBe(before)
})

test('only parents with a verified real name can withdraw, at most ten times a day', async () => {
  expect((await newClient({ payPassword }).post('/parent/points/applyPointWithdraw', TO_WECHAT)).msg).toBe('请先完成实名认证')
  const { withdraw } = newOwner()
  const small = { ...TO_CARD, amount: 1 }
  // Ten withdrawals of 1 yuan leave most of the 150, so it is the daily limit and not the balance
  // that stops the eleventh.
  for (let times = 0; times < 10; times++) expect(await withdraw(small)).toBe('操作成功')
  expect(await withdraw(small)).toBe('每日最多提现10次')
  wait(DAY)
  expect(await withdraw(small)).toBe('操作成功')
})

test("simultaneous requests can't spend the same money twice, nor receive the same gift", async () => {
  const [giver, one, other] = [newOwner(), newOwner(), newOwner()]
  // The 150 yuan cover only one of the three requests. After the first gift 29.5 are left, too
  // little for a gift of 100 or a withdrawal of 100.1.
  const [{ data: code }, { msg }, withdrawn] = await Promise.all([giver.give('120.5'), giver.give('100'), giver.withdraw(TO_CARD)])
  expect([msg, withdrawn]).toEqual(['余额不足', '余额不足'])
  // The code works in small letters as well, and only the first of the two receivers gets the
  // money.
  expect(await Promise.all([one.receive(code.toLowerCase()), other.receive(code)])).toEqual(['操作成功', '该兑换码已被使用'])
  // The one who has already received the gift gets a message of their own, unlike another parent
  // with the same code.
  expect(await one.receive(code)).toBe('您已领取')
  expect(await giver.gift()).toMatchObject({ code, points: 120.5, status: 1 })
  // The giver has 150 - 120.5 = 29.5, the receiver 150 + 120.5 = 270.5, and the one who came too
  // late still 150.
  expect([await giver.balance(), await one.balance(), await other.balance()]).toEqual([29.5, 270.5, 150])
})

test('a gift needs the pay password and at least 100 yuan; an expired gift is returned to its giver', async () => {
  const [giver, late] = [newOwner(), newOwner()]
  expect((await giver.give('100', digestOf('654321'))).msg).toBe('支付密码错误')
  // One cent below the minimum.
  expect((await giver.give('99.99')).msg).toBe('最低赠送100余额')
  expect(await late.receive('')).toBe('兑换码不存在')
  // The gift is made a day earlier than the sign-ins, as both expire after 30 days, and the parents must still be signed in then.
  wait(-DAY)
  const { data: code } = await giver.give('100')
  // The gift is now exactly 30 days old and has expired, while the sign-ins are only 29 days old
  // and still hold.
  wait(30 * DAY)
  expect(await late.receive(code)).toBe('该兑换码已过期')
  // The giver's balance is read twice to show that the 100 yuan come back once and not with each
  // reading.
  expect([await giver.balance(), await giver.balance(), await late.balance()]).toEqual([150, 150, 150])
})
