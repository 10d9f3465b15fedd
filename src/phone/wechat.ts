import { actOut } from './screen'

export interface ShareOptions {
  title: string
  picture: string
  /** A mini-program card; without it a link card. */
  miniProgram?: { id: string; path: string; type: number; webUrl: string }
  href?: string
  scene?: string
}

const FAILED = '失败'

/** Shares a card to a chat. Rejects when the user cancels or WeChat fails. */
export async function shareToChat({ title, picture, miniProgram, href }: ShareOptions) {
  const choice = await actOut({
    title: miniProgram ? '微信 · 分享小程序' : '微信 · 分享链接',
    text: `${title}\n${miniProgram?.path ?? href ?? ''}`,
    picture,
    outcomes: ['发送给朋友', '取消', FAILED],
  })
  if (choice !== 0) throw { errMsg: choice === 1 ? 'share:fail cancel' : 'share:fail' }
}

/** The code with which the server binds the parent's WeChat account. */
export async function authoriseWechat() {
  const choice = await actOut({ title: '微信授权登录', outcomes: ['同意', '拒绝', FAILED] })
  if (choice !== 0) throw { errMsg: choice === 1 ? 'login:fail cancel' : 'login:fail' }
  return { code: `wx${Date.now()}` }
}

/** Pays with the parameters that the server gave. */
export async function payByWechat(order: { title?: string; [parameter: string]: unknown }) {
  const choice = await actOut({ title: '微信支付', text: order.title, outcomes: ['支付', '取消支付', '支付失败'] })
  if (choice !== 0) throw { errMsg: choice === 1 ? 'requestPayment:fail cancel' : 'requestPayment:fail' }
}
