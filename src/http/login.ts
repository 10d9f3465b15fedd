import { openPage, relaunch, topPage } from '@/phone/pages'
import { session } from './session'

export const LOGIN_PAGE = '/pages/login/index'
const DEBOUNCE = 500

interface LoginPageOptions {
  /** Anything but "navigateTo" closes all other pages. */
  mode?: 'navigateTo' | 'reLaunch'
  /** Used in place of the address of the page to return to. */
  queryString?: string
}

const isLoginPage = () => `/${topPage()?.route}` === LOGIN_PAGE

function buildRedirectQueryFromCurrentPage() {
  const page = topPage()
  return page && !isLoginPage() ? `?redirect=${encodeURIComponent(`/${page.fullPath}`)}` : ''
}

let pending: ReturnType<typeof setTimeout> | undefined

/** Opens the login page; of a burst of calls only the last one counts. */
export function toLoginPage({ mode = 'navigateTo', queryString }: LoginPageOptions = {}) {
  const asker = session.token()
  clearTimeout(pending)
  pending = setTimeout(() => {
    if (isLoginPage() || session.token() !== asker) return
    const url = LOGIN_PAGE + (queryString ?? buildRedirectQueryFromCurrentPage())
    void (mode === 'navigateTo' ? openPage(url) : relaunch(url))
  }, DEBOUNCE)
}
