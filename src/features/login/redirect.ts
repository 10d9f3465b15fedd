import { ensureDecodeURIComponent } from '@/shared/navigation/decode'

export const HOME_PAGE = '/pages/index/index'
const LOGIN_PAGE = '/pages/login/index'

export const pathOf = (url: string) => url.split('?')[0]!

/** Returns the page to open after the sign-in. This is the home page if `redirect` is missing, can't be decoded or is the login page. */
export function normalizeRedirectUrl(redirect = '') {
  const decoded = ensureDecodeURIComponent(redirect)
  if (!decoded || decoded.startsWith('%')) return HOME_PAGE
  const url = decoded.startsWith('/') ? decoded : `/${decoded}`
  return pathOf(url) === LOGIN_PAGE ? HOME_PAGE : url
}
