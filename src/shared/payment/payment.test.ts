/*
 * Follows the server's answer to an order through `invokeYeePayPayment`, which finds it paid, pays
 * it in WeChat, sends the parent to a web page or throws. Clipboard, dialogs and WeChat are
 * mocked, so the calls to them show which way was taken. The other tests cover the rounding of
 * amounts and what the password dialog hands on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import { copyText } from '@/phone/clipboard'
import { Page, pageKey } from '@/phone/pages'
import { modal, toast } from '@/phone/screen'
import { emptyPage } from '@/phone/testing'
import { payByWechat } from '@/phone/wechat'
import { encryptPassword } from '@/shared/account/password'
import { formatAmount, formatCourseGoodsPrice } from './money'
import { invokeYeePayPayment } from './paymentStep'
import PayPasswordDialog from './PayPasswordDialog.vue'

vi.mock('@/phone/clipboard')
vi.mock('@/phone/screen')
vi.mock('@/phone/wechat')

beforeEach(() => void vi.resetAllMocks())

// 1.005 * 100 gives 100.49999999999999; cut to 15 digits it is 100.5, which rounds to 101 cents.
test.each([
  [199, '199', '199.00'],
  ['99.5', '99.5', '99.50'],
  [99.456, '99.46', '99.46'],
  [1.005, '1.01', '1.01'],
  [0.004, '0', '0.00'],
  [undefined, '0', '0.00'],
])('%j is formatted as the price %s and as the amount %s', (value, price, sum) =>
  expect([formatCourseGoodsPrice(value), formatAmount(value)]).toEqual([price, sum]),
)

const json = JSON.stringify
const PAID = { orderId: 7, message: 'success' }
const WECHAT = { timeStamp: 1, nonceStr: 'n', package: 'p', paySign: 's' }

// The success message counts in any case and comes before the WeChat parameters. A `data` field
// that yields no record leaves the outer order in place, and so does an empty record inside JSON
// text.
test.each([
  PAID,
  json(json({ ...PAID, data: {} })),
  { data: { data: json(PAID) } },
  { ...PAID, data: 'no JSON', ...WECHAT },
  { ...PAID, data: [] },
])('the order %j is paid already', async (answer) => {
  expect(await invokeYeePayPayment(answer)).toEqual({ orderId: 7, atCashier: false })
  expect(payByWechat).not.toHaveBeenCalled()
})

// WeChat wins over a payment page if both are offered. An empty `signType` becomes "RSA", and
// `appId` is not passed on.
test.each([
  { ...WECHAT, payUrl: 'cashier' },
  { payInfo: { timestamp: 1, noncestr: 'n', packageValue: 'p', sign: 's', signType: '', appId: 'a' } },
  { wxPay: 'no record', ...WECHAT },
  { message: json(WECHAT) },
])('the order %j is paid in WeChat', async (answer) => {
  expect(await invokeYeePayPayment(answer)).toEqual({ orderId: null, atCashier: false })
  expect(payByWechat).toHaveBeenCalledExactlyOnceWith({ ...WECHAT, timeStamp: '1', signType: 'RSA', provider: 'wxpay' })
})

test('if a parameter for WeChat is missing, the parent is sent to the payment page', async () => {
  expect(await invokeYeePayPayment({ orderId: '7', ...WECHAT, nonceStr: null, h5Url: 'cashier' })).toEqual({
    orderId: '7',
    atCashier: true,
  })
  expect(copyText).toHaveBeenCalledWith('cashier')
  expect(modal).toHaveBeenCalledOnce()
})

// The address " " is not empty, so it is chosen as the way to pay and fails only once it is
// trimmed.
test.each([
  ['', '订单创建失败'],
  ['12', '订单创建失败'],
  [{ orderId: '', ...WECHAT }, '订单号获取失败'],
  [{ orderId: 7, ...WECHAT }, '用户取消支付'],
  [{ orderId: 7, payUrl: ' ' }, '缺少支付链接'],
  [{ orderId: 7, message: '处理中' }, '暂不支持当前环境的支付方式'],
])('the answer %j leads to the error %s', async (answer, message) => {
  vi.mocked(payByWechat).mockRejectedValue({ errMsg: 'requestPayment:fail cancel' })
  await expect(invokeYeePayPayment(answer, { needsOrderId: true })).rejects.toThrow(message)
})

test('the dialog passes only the hash of the password, and ignores taps while busy', async () => {
  document.body.innerHTML = '<div id="phone-layer"></div>'
  const page = new Page(emptyPage('wallet'), {}, 'wallet')
  page.onTop.value = true
  const props = reactive({ busy: false, takesBlanks: false, onConfirm: vi.fn(), onClose: vi.fn() })
  createApp(() => h(PayPasswordDialog, props))
    .provide(pageKey, page)
    .mount(document.createElement('div'))
  const [cancel, confirm] = document.querySelectorAll('button')
  async function send(typed: string) {
    // Lets a change of `props` reach the dialog before the next input.
    await nextTick()
    Object.assign(document.querySelector('input')!, { value: typed }).dispatchEvent(new Event('input'))
    confirm!.click()
  }

  await send('  ')
  expect(toast).toHaveBeenCalledWith('请输入支付密码')
  props.takesBlanks = true
  await send('  ')
  await send(' 123456 ')
  props.busy = true
  await send('123456')
  cancel!.click()
  // Blanks around a password are cut off. The first blank entry and the one sent while busy are
  // missing here.
  expect(props.onConfirm.mock.calls).toEqual([[encryptPassword('')], [encryptPassword('123456')]])
  expect(props.onClose).not.toHaveBeenCalled()
})
