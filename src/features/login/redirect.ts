import { ensureDecodeURIComponent } from '@/shared/navigation/decode'

export const HOME_PAGE = '/pages/index/index'
const LOGIN_PAGE = '/pages/login/index'

export const pathOf = (url: string) => url.split('?')[0]!

/** The page to go to after signing in. Without one, or with one that can't be read, it is the home tab. */
export function normalizeRedirectUrl(redirect = '') {
  const decoded = ensureDecodeURIComponent(redirect)
  if (!decoded || decoded.startsWith('%')) return HOME_PAGE
  const url = decoded.startsWith('/') ? decoded : `/${decoded}`
  return pathOf(url) === LOGIN_PAGE ? HOME_PAGE : url
}
