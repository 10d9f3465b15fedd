/*
 * Tests orders, payments and refunds through the API, with a stub seller whose calls show what was
 * delivered or taken back. `newBuyer` prepares a parent with money, and `payInWechat` plays the
 * part of WeChat by calling the notification address of an order. Amounts in requests and replies
 * are in yuan, those in the wallet in cents. Moving the system clock lets refunds finish and
 * orders expire.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { UserProfile } from '@/api/parent'
import { PayOrderStatus, PayOrderType, type CourseOrderRequest, type YeePayOrderResult } from '@/api/payments'
import type { RechargeLogItem } from '@/api/points'
import { ERRAND_HEADER, type Paged } from '@/api/records'
import { backend } from '../app'
import { digestOf } from '../rules/passwords'
import { demoRealName } from '../rules/real-name/demo'
import { balanceOf, centsOf, changeBalance, MoneyReason } from '../rules/wallet/money'
import { registerSeller } from '../rules/wallet/payments'
import { newClient } from '../testing'

/**
 * One item costs 100.10 yuan, written `100_10` in cents. The tags in the title let the cashier
 * test check that the page escapes them.
 */
const seller = {
  offer: (_: unknown, { num }: CourseOrderRequest) => ({ title: '<b>课程</b>', cents: num * 100_10, item: num }),
  deliver: vi.fn(),
  takeBack: vi.fn(),
}
registerSeller<CourseOrderRequest, number>(PayOrderType.Course, seller)

// The seller is shared by the tests, so its calls are cleared for `toHaveBeenCalledOnce` to count
// within one test. Real timers undo `setSystemTime`.
afterEach(() => {
  vi.clearAllMocks()
  vi.useRealTimers()
})

const BALANCE = 568_80
const payPassword = digestOf('123456')
const BY_WALLET = { type: 1, payment: 1, num: 3, payPassword }
/**
 * Six items cost 600.60 yuan. With 568.80 from the wallet, 31.80 remains for WeChat.
 */
const COMBINED = { type: 1, payment: 2, num: 6, points: 568.8, payPassword }
const TOP_UP = { type: 0, payment: 0, num: 1, orderAmount: 0.07 }

/**
 * The parent gets a payment password, a bound WeChat, 568.80 yuan and a real name, without which a
 * top-up is refused. Tests that repeat a request pass the same `key`; different keys make
 * different orders.
 */
function newBuyer() {
  const client = newClient({ payPassword, isWechatBound: true })
  changeBalance(client.parent, BALANCE, MoneyReason.Adjustment)
  demoRealName(client.parent)
  const order = (body: object, key = '') =>
    client.post<YeePayOrderResult>('/parent/yeePay/createYeePayOrder', body, { [ERRAND_HEADER]: key })
  const latest = async () => (await client.get<Paged<RechargeLogItem>>('/parent/points/addPointLog')).data.list[0]!
  return { ...client, order, latest }
}

/**
 * Takes the address from the payment parameters, as WeChat would, and returns whether the backend
 * accepted the payment.
 */
const payInWechat = async ({ wxPayParams }: YeePayOrderResult) =>
  (await (await backend.request(new URLSearchParams(wxPayParams!.package).get('notify_url')!, { method: 'POST' })).text()) === 'SUCCESS'

// Plain multiplication is not exact: 0.07 * 100 gives 7.000000000000001 and 19.99 * 100 gives
// slightly less than 1999.
test.each([
  [0.07, 7],
  ['19.99', 1999],
  ['.5', 50],
  [' 12 ', 1200],
])('%j yuan are %i cents', (yuan, cents) => expect(centsOf(yuan)).toBe(cents))

test('a purchase is paid from the wallet at once, and only once if the request is repeated', async () => {
  const { order, get, parent } = newBuyer()
  // Both requests are sent before either is answered, so the second one cannot rely on a finished
  // first one.
  const [first, again] = await Promise.all([order(BY_WALLET, 'a'), order(BY_WALLET, 'a')])
  expect(first.data.message).toBe('SUCCESS')
  expect(again.data).toEqual(first.data)
  expect(seller.deliver).toHaveBeenCalledOnce()
  expect(parent.moneyLog.at(-1)).toMatchObject({ type: 19, cents: -300_30 })
  expect((await get<UserProfile>('/parent/getUserInfo')).data).toMatchObject({ points: 268.5, isPayPassword: 1, isOpenId: 1 })
  // With a new key this is a second purchase: 268.50 yuan are left, but it costs 300.30.
  expect((await order(BY_WALLET, 'b')).msg).toBe('余额不足')
})

// Each row spoils one field of an otherwise valid order. 568.81 is one cent more than the balance,
// and a single item at 100.10 costs less than the wallet part of 568.80.
test.each([
  [{ ...BY_WALLET, payPassword: digestOf('654321') }, '支付密码错误'],
  [{ ...COMBINED, payPassword: undefined }, '支付密码错误'],
  [{ ...BY_WALLET, num: 6 }, '余额不足'],
  [{ ...COMBINED, points: 568.81 }, '余额不足'],
  [{ ...COMBINED, points: -1 }, '请输入正确的金额'],
  [{ ...COMBINED, num: 1 }, '组合支付金额异常，请重新选择支付方式'],
  [{ ...BY_WALLET, payment: 3 }, '不支持该支付方式'],
  [{ ...BY_WALLET, type: 9 }, '不支持该订单类型'],
  [{ ...TOP_UP, orderAmount: 1.005 }, '金额最多保留两位小数'],
  [{ ...TOP_UP, orderAmount: [5] }, '请输入正确的金额'],
  [{ ...TOP_UP, orderAmount: 10000.01 }, '单次充值最多10000元'],
  [{ ...TOP_UP, payment: 1, payPassword }, '充值只能使用微信支付'],
])('%j is refused: %s', async (body, message) => {
  const { order, parent } = newBuyer()
  // Comparing the whole parent as text shows that a refused order leaves no trace, neither in the
  // balance nor in the log.
  const before = JSON.stringify(parent)
  expect((await order(body)).msg).toBe(message)
  expect(JSON.stringify(parent)).toBe(before)
})

test('a new account can neither top up nor pay with an empty password; WeChat can be bound', async () => {
  const { post, get } = newClient()
  expect((await post('/parent/yeePay/createYeePayOrder', TOP_UP)).msg).toBe('请先完成实名认证')
  expect((await post('/parent/yeePay/createYeePayOrder', { ...BY_WALLET, payPassword: '' })).msg).toBe('请先设置支付密码')
  expect((await post('/parent/bindOpenId?openCode=none')).msg).toBe('微信授权失败')
  await post('/parent/bindOpenId?openCode=wx1')
  expect((await get<UserProfile>('/parent/getUserInfo')).data).toMatchObject({ points: 0, isPayPassword: 0, isOpenId: 1 })
})

test('the wallet part of a combined payment is deducted once, when WeChat reports its part as paid; a refund returns it', async () => {
  const { order, post, parent, latest } = newBuyer()
  // The second order replaces the first one, which is why the payment of `cancelled` is rejected
  // below.
  const [{ data: cancelled }, { data }] = [await order(COMBINED, 'a'), await order(COMBINED, 'b')]
  expect(new URLSearchParams(data.wxPayParams!.package).get('body')).toContain('¥31.80')
  // Placing the order has not touched the wallet; the money leaves it when WeChat reports the
  // payment.
  expect(balanceOf(parent)).toBe(BALANCE)
  // A repeated notification is answered with success again, but it neither delivers nor deducts a
  // second time.
  expect([await payInWechat(cancelled), await payInWechat(data), await payInWechat(data)]).toEqual([false, true, true])
  expect(seller.deliver).toHaveBeenCalledOnce()
  expect(parent.moneyLog.at(-1)).toMatchObject({ type: 18, cents: -BALANCE })
  expect(await latest()).toMatchObject({ orderId: data.orderId, status: PayOrderStatus.Paid, money: 600.6 })

  const refund = { orderId: data.orderId, description: '买错了', payPassword }
  // Another parent with a valid password cannot refund this order, and does not learn that it
  // exists.
  expect((await newBuyer().post('/parent/yeePay/refund', refund)).msg).toBe('订单不存在')
  await post('/parent/yeePay/refund', refund)
  expect((await post('/parent/yeePay/refund', refund)).msg).toBe('该订单当前不能退款')
  // The refund is pending at first, so the wallet part is not back yet.
  expect([(await latest()).status, balanceOf(parent)]).toEqual([PayOrderStatus.Refunding, 0])
  vi.setSystemTime(Date.now() + 5000)
  // The list is read twice after the refund is due, to show that further reading does not take
  // back the item or return the money again.
  for (let times = 0; times < 2; times++) expect(await latest()).toMatchObject({ status: PayOrderStatus.Refunded, remark: '买错了' })
  expect(seller.takeBack).toHaveBeenCalledOnce()
  expect(balanceOf(parent)).toBe(BALANCE)
})

test.each([
  { days: 0, change: { payPassword: digestOf('654321') }, message: '支付密码错误' },
  { days: 0, change: { description: ' ' }, message: '请填写退款原因' },
  { days: 0, spent: 1, message: '余额不足' },
  { days: 7.01, message: '已超过七天无理由退款，请联系客服处理' },
])('the refund of a top-up is refused: $message', async ({ days, change, spent, message }) => {
  const { order, post, parent } = newBuyer()
  const { data } = await order(TOP_UP)
  await payInWechat(data)
  // The top-up adds 7 cents. Spending the old balance and one cent more leaves 6, too little to
  // return 7.
  if (spent) changeBalance(parent, -BALANCE - spent, MoneyReason.GiftMade)
  vi.setSystemTime(Date.now() + days * 24 * 3600_000)
  // The snapshot is taken after the payment and the spending, so it covers the refused refund
  // alone.
  const before = JSON.stringify(parent)
  expect((await post('/parent/yeePay/refund', { orderId: data.orderId, description: '多充了', payPassword, ...change })).msg).toBe(message)
  expect(JSON.stringify(parent)).toBe(before)
})

test('an order fails if the balance is spent before WeChat reports the payment, and expires if it is not paid', async () => {
  const { order, parent, latest } = newBuyer()
  const { data: combined } = await order(COMBINED)
  // One cent less makes the wallet part of 568.80 impossible, so the order fails although WeChat
  // reports its own part as paid.
  changeBalance(parent, -1, MoneyReason.GiftMade)
  expect(await payInWechat(combined)).toBe(false)
  expect((await latest()).status).toBe(PayOrderStatus.Failed)

  const { data: forgotten } = await order(TOP_UP)
  vi.setSystemTime(Date.now() + 25 * 3600_000)
  expect(await payInWechat(forgotten)).toBe(false)
  expect((await latest()).status).toBe(PayOrderStatus.Expired)
  // Neither the failed nor the expired order has changed the balance; just the one cent spent
  // above is missing.
  expect(balanceOf(parent)).toBe(BALANCE - 1)
  expect(seller.deliver).not.toHaveBeenCalled()
})

test('parents without WeChat pay on the cashier page; opening the page does not pay yet', async () => {
  const { order, parent } = newBuyer()
  parent.isWechatBound = false
  const { payUrl } = (await order({ type: 1, payment: 0, num: 1 })).data
  const visit = async (method: string) => (await backend.request(payUrl!, { method })).text()
  // The title must arrive escaped, together with the price of one item. `[^]` also matches line
  // breaks, which a dot would not.
  expect(await visit('GET')).toMatch(/&lt;b&gt;课程[^]+¥100\.10[^]+确认支付/)
  expect(seller.deliver).not.toHaveBeenCalled()
  // Confirming twice shows the success message both times, but delivers once.
  for (let times = 0; times < 2; times++) expect(await visit('POST')).toContain('支付成功')
  expect(seller.deliver).toHaveBeenCalledOnce()
  // The added digit makes a ticket that belongs to no order.
  expect(await (await backend.request(`${payUrl}0`, { method: 'POST' })).text()).toContain('订单不存在')
})
