/*
 * Builds the share card that opens a gift's receive page, and a login address that remembers where
 * to return.
 */
import { getOssImageUrl } from '@/http/hosts'
import { LOGIN_PAGE } from '@/http/login'
import type { ShareCard } from '@/phone/pageLife'
import { receivePath } from '../paths'

const GIFT_PICTURE = getOssImageUrl('/images/me/vip/share.png')

export const giftCard = (title: string, code: string): ShareCard => ({ title, path: receivePath(code), imageUrl: GIFT_PICTURE })

/**
 * Encoded, so that the "?" and "&" of `path` stay inside `redirect`.
 */
export const loginPathBackTo = (path: string) => `${LOGIN_PAGE}?redirect=${encodeURIComponent(path)}`
