/*
 * Tests the coin shop and the coin ledger beneath it, partly through requests of a test client and
 * partly by calling the rules directly. The order tests start with a buyer who has a given
 * balance, send orders, and then compare the answer with the state of the parent object, which the
 * client and the back-end share. The later tests look at the generated demo account, at the
 * pictures of the goods, and at the daily limit on earned coins.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { CoinOrder } from '@/api/orders'
import type { Paged } from '@/api/records'
import type { CoinLedgerEntry, ShopGoods } from '@/api/shop'
import { newDemoParent } from '../demo'
import { drawPicture } from '../media/pictures'
import { addDays, earnCoins, grantCoins, today } from '../rules/ledger'
import { digestOf } from '../rules/passwords'
import { allGoods } from '../rules/shop/goods'
import { coinOrdersOf } from '../rules/shop/orders'
import { newClient } from '../testing'

afterEach(() => vi.useRealTimers())

const [STICKERS, PLUSH, HEADPHONES] = [1, 2, 13]
const payPassword = digestOf('123456')

/**
 * Creates a client with the given coins and a valid order for one sticker. `order` overrides
 * single fields of that request, so a test names just what differs; `orders` returns the first
 * page of the buyer's orders, filtered by status if a list is given.
 */
function newBuyer(coins: number) {
  const client = newClient({ coins, payPassword })
  const request = { goodsId: STICKERS, number: 1, payPassword, name: '妈妈', phone: '13900000000', detailedAddress: '幸福路 1 号' }
  const order = (changes: object = {}) => client.post<number>('/parent/goods/createOrder', { ...request, ...changes })
  const orders = async (statusList?: number[]) =>
    (await client.post<Paged<CoinOrder>>('/parent/goods/selectGoodsOrders', { statusList })).data.list
  return { ...client, order, orders }
}

// Each row spoils one thing in an otherwise valid order. The last one shows the price: 4 stickers
// at 30 coins cost 120, so a balance of 100 is 20 short.
test.each([
  [{ payPassword: digestOf('654321') }, '支付密码错误'],
  [{ goodsId: 0 }, '商品不存在或已下架'],
  [{ number: -1 }, '兑换数量不正确'],
  [{ number: 0.5 }, '兑换数量不正确'],
  [{ detailedAddress: ' ' }, '请填写完整的收货地址'],
  [{ goodsId: HEADPHONES, number: 3 }, '库存不足，仅剩 2 件'],
  [{ goodsId: PLUSH, number: 2 }, '该商品每个家庭限兑 1 件'],
  [{ number: 4 }, '学币不足，还差 20 学币'],
])('an order with %j is refused and costs nothing', async (changes, msg) => {
  const { parent, order } = newBuyer(100)
  // Taken before the order, to show below that a refusal leaves the stock and the exchange counts
  // as they were.
  const goods = allGoods('')
  expect(await order(changes)).toMatchObject({ msg })
  expect(parent).toMatchObject({ coins: 100, coinLog: [], exchanges: [] })
  expect(allGoods('')).toEqual(goods)
})

test('an order changes the balance, the coin log and the number of exchanged goods; it is sent after some seconds', async () => {
  // Faking just the date keeps real timers running, so awaited requests still complete.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { parent, order, orders, get, post } = newBuyer(60)
  const exchanged = async () => (await post<Paged<ShopGoods>>('/parent/goods/selectGoods', {})).data.list[0]!.exchangeNumber
  const before = await exchanged()
  const { data: id } = await order({ number: 2 })

  expect([parent.coins, await exchanged()]).toEqual([0, before + 2])
  expect((await get<Paged<CoinLedgerEntry>>('/parent/getIntegralList')).data.list).toMatchObject([{ source: 7, addIntegral: -60 }])
  expect(await orders([0])).toMatchObject([{ id, money: 60, number: 2 }])
  // A new client is another parent, who gets the same answer as for an order that doesn't exist.
  expect(await newClient().get(`/parent/goods/selectGoodsOrderById?id=${id}`)).toMatchObject({ msg: '订单不存在' })

  // After 20 seconds the order has left states 0 and 2 and is found with status 1, without
  // anything having been sent to the back-end in between.
  vi.advanceTimersByTime(20_000)
  expect(await orders([0, 2])).toEqual([])
  expect((await get(`/parent/goods/selectGoodsOrderById?id=${id}`)).data).toMatchObject({ status: 1, trackingNumber: '' })
})

test('earlier orders count towards the limit of a product', async () => {
  const { order } = newBuyer(2000)
  expect(await order({ goodsId: PLUSH })).toMatchObject({ code: 0 })
  expect(await order({ goodsId: PLUSH })).toMatchObject({ msg: '该商品每个家庭限兑 1 件' })
})

test('the demo parent has an order in every state, and always had enough coins for them', () => {
  const parent = newDemoParent('13700008888')
  expect(coinOrdersOf(parent, '').map(({ status, orderStatus }) => `${status}${orderStatus}`)).toEqual(['00', '10', '11', '20', '12'])
  let balance = 0
  // Replays the log from zero in its stored order. The balance is checked after each entry for an
  // exchange, so coins must have been earned before they are spent.
  for (const { amount, reason } of parent.coinLog) {
    balance += amount
    if (reason.startsWith('兑换')) expect(balance).toBeGreaterThanOrEqual(0)
  }
})

test("all entries of the demo parent's coin log have different times; those of orders have the time of the order", () => {
  vi.setSystemTime('2026-03-02 10:00:00')
  const parent = newDemoParent('13700008889')
  const times = parent.coinLog.map(({ time }) => time)
  // The times are text that sorts chronologically. Comparing them with their sorted set proves two
  // things at once: none occurs twice, and the log is in ascending order.
  expect(times).toEqual([...new Set(times)].sort())
  expect(times.at(-1)).toBe('2026-03-02 10:00:00')
  // Position 11 is where the time of day begins, so no two orders may share a time of day, even on
  // different dates.
  expect(new Set(parent.exchanges.map(({ time }) => time.slice(11))).size).toBe(parent.exchanges.length)
  expect(times).toEqual(expect.arrayContaining(parent.exchanges.map(({ time }) => time)))
})

test('every picture of the goods exists', () => {
  const paths = allGoods('').flatMap(({ cover, subImage }) => `${cover},${subImage}`.split(',').filter(Boolean))
  expect(paths.filter((path) => !drawPicture(path.slice(1)))).toEqual([])
})

test('answers earn at most 500 coins a day; coins from rewards and spent coins do not change that limit', () => {
  const { parent } = newClient()
  grantCoins(parent, 100, '勋章奖励')
  expect(earnCoins(parent, 498, '单词听写')).toBe(498)
  grantCoins(parent, -50, '兑换扣除')
  // The limit is 500, and 498 are already earned, so the first game gets 2 of its 6 coins and the
  // second none. Had the 100 reward coins counted, less would have been left; had the 50 spent
  // coins counted, more.
  expect([earnCoins(parent, 6, '单词消消乐'), earnCoins(parent, 6, '单词消消乐')]).toEqual([2, 0])
  expect(earnCoins(parent, 6, '单词消消乐', addDays(today(), 1))).toBe(6)
  // 100 + 498 - 50 + 2 + 0 + 6 = 556, the last 6 being earned on the next day.
  expect(parent.coins).toBe(556)
})
