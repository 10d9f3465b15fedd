import { withTimeout } from './request'
import { actOut } from './screen'

interface ShareOptions {
  title: string
  picture: string
  /** A mini-program card; without it a link card. */
  miniProgram?: { id: string; path: string; type: number; webUrl: string }
  href?: string
  scene?: string
}

const FAILED = '失败'

/** How every call here rejects. A phone's own `code` stays out of it: a failure that has one passes for the server's refusal. */
function fail({ errMsg, message }: { errMsg: string; message?: string }): never {
  throw { errMsg, message }
}

/** Shares a card to a chat. Rejects when the user cancels or WeChat fails. */
export async function shareToChat({ title, picture, miniProgram, href }: ShareOptions) {
  const choice = await actOut({
    title: miniProgram ? '微信 · 分享小程序' : '微信 · 分享链接',
    text: `${title}\n${miniProgram?.path ?? href ?? ''}`,
    picture,
    outcomes: ['发送给朋友', '取消', FAILED],
  })
  if (choice !== 0) fail({ errMsg: choice === 1 ? 'share:fail cancel' : 'share:fail' })
}

/** The code with which the server binds the parent's WeChat account. */
export async function authoriseWechat() {
  const choice = await actOut({ title: '微信授权登录', outcomes: ['同意', '拒绝', FAILED] })
  if (choice !== 0) fail({ errMsg: choice === 1 ? 'login:fail cancel' : 'login:fail' })
  return { code: `wx${Date.now()}` }
}

interface PaymentOrder {
  provider: 'wxpay'
  timeStamp: string
  nonceStr: string
  /** WeChat would look the order up by it. Here it names, as a query does, what is paid (`body`) and who is told (`notify_url`). */
  package: string
  signType: string
  paySign: string
}

const NOTICE_TRIES = 3
const NOTICE_TIMEOUT = 5000

/** Whether the merchant takes the payment. One who does not answer is told again. */
async function tellMerchant(address: string) {
  for (let tries = 0; tries < NOTICE_TRIES; tries++) {
    const answer = await withTimeout(NOTICE_TIMEOUT, async (signal) => {
      const reply = await fetch(address, { method: 'POST', signal })
      return reply.ok ? reply.text() : ''
    }).catch(() => '')
    if (answer) return answer === 'SUCCESS'
  }
  return false
}

/** Pays with the parameters that the server gave. */
export async function payByWechat(order: PaymentOrder) {
  const prepay = new URLSearchParams(order.package)
  const merchant = prepay.get('notify_url')
  const choice = await actOut({ title: '微信支付', text: prepay.get('body') ?? '', outcomes: ['支付', '取消支付', '支付失败'] })
  if (choice === 1) fail({ errMsg: 'requestPayment:fail cancel' })
  // Without a merchant to tell, nothing has been paid.
  const paid = choice === 0 && merchant && (await tellMerchant(merchant))
  if (!paid) fail({ errMsg: 'requestPayment:fail', message: '微信支付未完成，请重试' })
}
