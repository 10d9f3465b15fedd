/*
 * Builds the invitation to a battle room, either shared at once through `shareToApp` or returned
 * as a card for the phone's share menu. Both take their path from `pathTo`, so they lead to the
 * same room.
 */
import { getOssImageUrl, WEB_SHARE_BASE } from '@/http/hosts'
import type { ShareCard } from '@/phone/pageLife'
import { shareToApp } from '@/shared/poster/shareToApp'

const TITLE = '同学邀你来Lumetta单词pk啦！！'
const CARD_PICTURE = 'images/home/pk-invite.jpg'
const LINK_PICTURE = 'images/home/pk-invite.png'

/**
 * The path has no leading slash, because the web address and the card each add their own. Encoding
 * keeps a `&` in a value from splitting the query.
 */
const pathTo = (roomNo: string, model = '') => `pk/game?roomNo=${encodeURIComponent(roomNo)}&pkModal=pk&model=${encodeURIComponent(model)}`

export function shareInvitation(roomNo: string, model?: string) {
  const sharePath = pathTo(roomNo, model)
  return shareToApp({
    title: TITLE,
    sharePath,
    shareHref: `${WEB_SHARE_BASE}/${sharePath}`,
    imagePath: CARD_PICTURE,
    fallbackImagePath: LINK_PICTURE,
  })
}

/** Returns the card that the phone's share menu sends. */
export const invitationCard = (roomNo: string, model?: string): ShareCard => ({
  title: TITLE,
  path: `/${pathTo(roomNo, model)}`,
  imageUrl: getOssImageUrl(LINK_PICTURE),
})
