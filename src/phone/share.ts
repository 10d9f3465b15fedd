import type { Page } from './pages'
import { toast } from './screen'
import { shareToChat } from './wechat'

let webBase = ''

/** Sets the host of the links in shared cards. */
export function setShareHost(base: string) {
  webBase = base
}

/** Shares the card that the page's `onShare` handler returns. Called by the phone's menu button and by the page's own share buttons. */
export async function sharePage(page: Page<object>) {
  const [card] = page.events.emit('share')
  if (!card) return
  try {
    await shareToChat({ title: card.title, href: webBase + card.path, picture: card.imageUrl ?? '' })
    toast('分享成功', { icon: 'success' })
  } catch {
    // The user has cancelled, or has seen in WeChat that sharing failed.
  }
}
