import { withTimeout } from './request'
import { actOut } from './screen'

interface ShareOptions {
  title: string
  picture: string
  /** Shares a card that opens a mini-program. Without it the card opens `href`. */
  miniProgram?: { id: string; path: string; type: number; webUrl: string }
  href?: string
  scene?: string
}

const FAILED = '失败'

/** Throws a failure of WeChat. `isCancelled` looks for "cancel" in `errMsg`. `message` is the text for a toast. */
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

/** Resolves with the code with which the server binds the parent's WeChat account. Rejects if the user refuses. */
export async function authoriseWechat() {
  const choice = await actOut({ title: '微信授权登录', outcomes: ['同意', '拒绝', FAILED] })
  if (choice !== 0) fail({ errMsg: choice === 1 ? 'login:fail cancel' : 'login:fail' })
  return { code: `wx${Date.now()}` }
}

interface PaymentOrder {
  provider: 'wxpay'
  timeStamp: string
  nonceStr: string
  /** The real WeChat finds the order by it. Here it is a query with the order's title (`body`) and the address to notify (`notify_url`). */
  package: string
  signType: string
  paySign: string
}

const MAX_NOTICE_TRIES = 3
const NOTICE_TIMEOUT = 5000

/** Notifies the merchant of the payment, again if there is no answer. Resolves with whether the merchant accepts it. */
async function notifyMerchant(address: string) {
  for (let tries = 0; tries < MAX_NOTICE_TRIES; tries++) {
    const answer = await withTimeout(NOTICE_TIMEOUT, async (signal) => {
      const reply = await fetch(address, { method: 'POST', signal })
      return reply.ok ? reply.text() : ''
    }).catch(() => '')
    if (answer) return answer === 'SUCCESS'
  }
  return false
}

/** Pays with the parameters that the server has returned for the order. */
export async function payByWechat(order: PaymentOrder) {
  const prepay = new URLSearchParams(order.package)
  const merchant = prepay.get('notify_url')
  const choice = await actOut({ title: '微信支付', text: prepay.get('body') ?? '', outcomes: ['支付', '取消支付', '支付失败'] })
  if (choice === 1) fail({ errMsg: 'requestPayment:fail cancel' })
  // The payment counts only if the merchant was notified and has accepted it.
  const paid = choice === 0 && merchant && (await notifyMerchant(merchant))
  if (!paid) fail({ errMsg: 'requestPayment:fail', message: '微信支付未完成，请重试' })
}
