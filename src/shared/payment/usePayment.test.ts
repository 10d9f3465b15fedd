/*
 * Runs `usePayment` against a simulated server behind the mocked `request`, to check when an order
 * is reused, replaced or asked about. `serve` files its answers under the idempotency key of the
 * request and numbers orders by the count of answers, so `orderId: 2` shows that a second order
 * was made. Tests steer the server through `statuses`, `list` and `payment`, and play the parent
 * through the mocked WeChat call and dialog. The set-up before each test resets these and clears
 * the local storage, so that no kept order reaches the next test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { PaymentMethod, PayOrderStatus, PayOrderType, type YeePayOrderRequest } from '@/api/payments'
import { ERRAND_HEADER } from '@/api/records'
import { ACCEPT_KEY_HEADER, idempotency } from '@/http/idempotency'
import { audience } from '@/phone/audience'
import { request, type RequestOptions } from '@/phone/request'
import { modal, toast } from '@/phone/screen'
import { onShownPage } from '@/phone/testing'
import { payByWechat } from '@/phone/wechat'
import { useUserStore } from '@/store/user'
import { usePayment } from './usePayment'

vi.mock('@/phone/request')
vi.mock('@/phone/screen')
vi.mock('@/phone/wechat')

/**
 * The two requests below buy the same thing and differ only in how it is paid.
 */
const COURSE = { type: PayOrderType.Course, courseGoodsItemId: 7, num: 8, phone: '13900000001', source: 1 } as const
const BY_WECHAT: YeePayOrderRequest = { ...COURSE, payment: PaymentMethod.Wechat }
const COMBINED: YeePayOrderRequest = { ...COURSE, payment: PaymentMethod.Combined, points: 500, payPassword: 'right' }
const WECHAT = { timeStamp: 1, nonceStr: 'n', package: 'p', paySign: 's' }
const CANCELLED = { errMsg: 'requestPayment:fail cancel' }

/** The simulated server's answers by idempotency key. A request with a known key gets the same answer again, even if it was a refusal. */
let answers: Map<string, { code: number; msg?: string; data?: { orderId: number; sent: unknown } }>
/**
 * The payment status by order id. Tests change it to simulate a payment or an expiry that the page
 * has not seen.
 */
let statuses: Record<number, PayOrderStatus>
/**
 * Refusals have no `data`, so only orders that were really made are counted.
 */
const orders = () => [...answers.values()].flatMap(({ data }) => data ?? [])

/** The answers to requests for a list of orders. */
let list: () => unknown
/** How an order is to be paid. */
let payment: object

function serve({ url, header, data }: RequestOptions) {
  if (url.includes('addPointLog') || url.includes('getCourseGoodsOrder')) return list()
  const key = header![ERRAND_HEADER]!
  // Refusals count, too: after two wrong passwords, the first order gets the id 3.
  const orderId = answers.size + 1
  if (!answers.has(key) && 'payPassword' in (data as object) && (data as typeof COMBINED).payPassword !== 'right')
    answers.set(key, { code: 500, msg: '支付密码错误' })
  // Skipped for a known key, and also after the refusal above, which has just stored its answer.
  if (!answers.has(key)) {
    answers.set(key, { code: 0, data: { orderId, sent: data, ...payment } })
    statuses[orderId] = PayOrderStatus.Unpaid
  }
  return answers.get(key)
}

beforeEach(() => {
  vi.resetAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  localStorage.clear()
  setActivePinia(createPinia())
  vi.spyOn(useUserStore(), 'refreshUserInfo').mockResolvedValue()
  answers = new Map()
  statuses = {}
  list = () => ({ code: 0, data: { list: Object.entries(statuses).map(([orderId, status]) => ({ orderId, status })) } })
  payment = WECHAT
  // The support for keys is shared state that one test switches off, so it is set again here, and
  // the answers carry the matching header.
  idempotency.isSupported = true
  const header = { [ACCEPT_KEY_HEADER]: '1' }
  vi.mocked(request).mockImplementation(async (options) => ({ statusCode: 200, header, data: serve(options) }))
})

const openPage = () => onShownPage(() => ({ pay: usePayment({ needsOrderId: true }) }))

test('an unchanged request reuses the unpaid order; another payment method makes a new one', async () => {
  const { pay } = openPage()
  // The parent cancels twice and then pays.
  vi.mocked(payByWechat).mockRejectedValueOnce(CANCELLED).mockRejectedValueOnce(CANCELLED).mockResolvedValue()
  await pay(COMBINED)
  await pay(COMBINED)
  // The second try got the order of the first, since it sent the same key.
  expect(orders()).toHaveLength(1)
  expect(await pay(BY_WECHAT)).toEqual({ orderId: 2, paid: true })
  expect(orders()).toMatchObject([{ sent: COMBINED }, { sent: BY_WECHAT }])
  expect(toast).not.toHaveBeenCalled()
})

test('a new price makes a new order', async () => {
  const { pay } = openPage()
  vi.mocked(payByWechat).mockRejectedValueOnce(CANCELLED).mockRejectedValueOnce(CANCELLED).mockResolvedValue()
  await pay(BY_WECHAT, 432)
  await pay(BY_WECHAT, 432)
  expect(await pay(BY_WECHAT, 200)).toEqual({ orderId: 2, paid: true })
})

// `asked` says whether the parent must answer a question before they pay for the cancelled
// purchase again. The purchase with `num: 9` is a different one and needs no question in either
// case.
test.each<[string, () => unknown, asked: boolean]>([
  ['refuses it', () => ({ code: 403, msg: '无权限' }), true],
  ['leaves out unpaid orders', () => ({ code: 0, data: { list: null } }), false],
])('if the parent has cancelled a payment, they can pay although the server %s the list of payments', async (_, listing, asked) => {
  const { pay } = openPage()
  vi.mocked(payByWechat).mockRejectedValueOnce(CANCELLED).mockResolvedValue()
  // With this answer the payment goes on, as the last result shows.
  vi.mocked(modal).mockResolvedValue('cancel')
  list = listing
  await pay(BY_WECHAT)
  expect(await pay({ ...BY_WECHAT, num: 9 })).toMatchObject({ paid: true })
  expect(modal).not.toHaveBeenCalled()
  expect(await pay(BY_WECHAT)).toMatchObject({ paid: true })
  expect(modal).toHaveBeenCalledTimes(asked ? 1 : 0)
})

test('a slow list of payments does not keep the parent from paying an order that they have cancelled before', async () => {
  vi.useFakeTimers()
  const { pay } = openPage()
  vi.mocked(payByWechat).mockRejectedValueOnce(CANCELLED).mockResolvedValue()
  vi.mocked(modal).mockResolvedValue('cancel')
  await pay(BY_WECHAT)
  vi.mocked(request).mockImplementation(async (options) => {
    if (options.url.includes('addPointLog')) await new Promise((resolve) => setTimeout(resolve, 15_000))
    return { statusCode: 200, header: { [ACCEPT_KEY_HEADER]: '1' }, data: serve(options) }
  })
  const paying = pay(BY_WECHAT)
  // The list takes 15 seconds, but WeChat must have opened for the second time after 12. So the
  // wait for the list has to end before its answer arrives.
  await vi.advanceTimersByTimeAsync(12_000)
  expect(payByWechat).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await paying).toMatchObject({ paid: true })
  vi.useRealTimers()
})

test('if the list lags behind a payment in the browser, the parent is asked before they pay for the same again', async () => {
  vi.useFakeTimers()
  const onEarlierSuccess = vi.fn()
  const { pay } = onShownPage(() => ({ pay: usePayment({ onEarlierSuccess }) }))
  // Without WeChat parameters the parent is sent to the browser, so `pay` can't tell whether they
  // have paid.
  payment = { payUrl: 'https://cashier' }
  expect(await pay(BY_WECHAT)).toEqual({ orderId: 1, paid: false })
  expect(toast).toHaveBeenLastCalledWith(expect.stringContaining('正在确认支付结果'), expect.anything())
  // The dialog with the payment address was a call as well, and must not count as a question.
  vi.mocked(modal).mockClear()
  // Another payment method and other points still make it the same purchase. The mocked dialog
  // gives no answer, so `pay` stops without a second order.
  expect(await pay({ ...COMBINED, points: 1 })).toBeUndefined()
  expect([vi.mocked(modal).mock.calls.length, orders().length]).toEqual([1, 1])
  statuses[1] = PayOrderStatus.Paid
  // The page looks at the list again by itself: nobody calls `pay` after the status has changed.
  await vi.advanceTimersByTimeAsync(3000)
  expect(onEarlierSuccess).toHaveBeenCalledOnce()
  // The message about the payment must have gone before the next test.
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
})

test('after a wrong pay password, the parent can try again', async () => {
  const { pay } = openPage()
  expect(await pay({ ...COMBINED, payPassword: 'wrong' })).toBeUndefined()
  expect(await pay({ ...COMBINED, payPassword: 'wrong' })).toBeUndefined()
  expect(await pay(COMBINED)).toMatchObject({ paid: true })
  // Each try needs a key of its own. With a known key, the server would repeat its refusal even
  // for the right password.
  expect(answers.size).toBe(3)
})

test('without keys, the parent is asked before they repeat an unconfirmed payment, unless they have corrected the pay password', async () => {
  vi.useFakeTimers()
  idempotency.isSupported = false
  vi.mocked(modal).mockResolvedValue('confirm')
  // Every try fails and no answer carries the header for keys, so a repeated request can't be
  // recognised by its key.
  vi.mocked(request).mockResolvedValue({ statusCode: 500, header: {}, data: { code: 500, msg: '支付密码错误' } })
  const { pay } = openPage()
  const questions = []
  for (const payPassword of ['wrong', 'wrong', 'right']) {
    // Not awaited, because the simulated time must move on while the payment runs.
    void pay({ ...COMBINED, payPassword })
    // The message about this payment must have gone before the next one.
    await vi.advanceTimersByTimeAsync(10_000)
    questions.push(vi.mocked(modal).mock.calls.length)
  }
  // These are running totals: only the second try, with the same wrong password, adds a question.
  expect(questions).toEqual([0, 1, 1])
  vi.useRealTimers()
})

test('if an order was paid after its page was closed, the next payment stops with a message', async () => {
  const first = openPage()
  vi.mocked(payByWechat).mockRejectedValueOnce(CANCELLED)
  await first.pay(BY_WECHAT)
  // Closes the page while its order is unpaid. The next page can know of that order only from what
  // was kept outside the page.
  first.page.end()
  statuses[1] = PayOrderStatus.Paid
  const next = openPage()
  expect(await next.pay(BY_WECHAT)).toBeUndefined()
  expect(toast).toHaveBeenCalledExactlyOnceWith('上一笔支付已成功', expect.anything())
  // This one call is the cancelled payment on the first page: the second page stopped before
  // WeChat.
  expect(payByWechat).toHaveBeenCalledOnce()
  // The message has settled the earlier order, so the same request now buys again.
  expect(await next.pay(BY_WECHAT)).toEqual({ orderId: 2, paid: true })
})

test('an expired order is not reused', async () => {
  const { pay } = openPage()
  vi.mocked(payByWechat).mockRejectedValueOnce(CANCELLED)
  await pay(BY_WECHAT)
  // The request is unchanged, but the order can no longer be paid, so a new one is needed.
  statuses[1] = PayOrderStatus.Expired
  expect(await pay(BY_WECHAT)).toEqual({ orderId: 2, paid: true })
})

test('if the parent pays while another app is in front, `pay` resolves when they return', async () => {
  const order: string[] = []
  const { page, pay } = onShownPage(() => ({
    pay: usePayment({ needsOrderId: true, onEarlierSuccess: () => order.push('show'), isUnchanged: () => true }),
  }))
  let paid = () => {}
  // Keeps WeChat open until the test calls `paid`, so that the payment can end while the app is in
  // the background.
  vi.mocked(payByWechat).mockImplementation(() => new Promise((resolve) => (paid = resolve)))
  const paying = pay(BY_WECHAT).then((answer) => order.push(answer?.paid ? 'paid' : 'nothing'))
  await vi.waitFor(() => expect(payByWechat).toHaveBeenCalled())
  audience.isAppInFront = false
  page.refresh()
  paid()
  // Gives a reaction that comes too early the time to happen before the app returns.
  await new Promise((resolve) => setTimeout(resolve, 20))
  audience.isAppInFront = true
  page.refresh()
  await paying
  // "show" in this list would mean that the return also reported the payment as an earlier one,
  // and the parent would be told twice.
  expect(order).toEqual(['paid'])
})
