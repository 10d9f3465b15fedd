import type { Page } from './pages'
import { toast } from './screen'
import { shareToChat } from './wechat'

let webBase = ''

/** The web address before a page's path, for whoever gets its card. */
export function leadSharesTo(base: string) {
  webBase = base
}

/** Sends the card with which `page` answers `onShare`: for the phone's menu button, and for share buttons of the page's own. */
export async function sharePage(page: Page<object>) {
  const [card] = page.events.emit('share')
  if (!card) return
  try {
    await shareToChat({ title: card.title, href: webBase + card.path, picture: card.imageUrl ?? '' })
    toast('分享成功', { icon: 'success' })
  } catch {
    // The user has seen WeChat's own answer.
  }
}
