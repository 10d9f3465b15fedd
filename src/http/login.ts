import { addressOwner } from '@/phone/address'
import { openPage, relaunch, topPage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getAuthErrorMessage } from './messages'
import { hasUserInfo, session } from './session'

/*
 * Opens the login page, and handles an expired login:
 *
 * 1. The server answers a request with "login expired". `http.ts` calls the handler that `createExpiredLoginHandler` made when
 *    the request was sent. It signs the parent out, tells them why and opens the login page. It does nothing where this would
 *    disturb, for example a guest whose page loads something in the background.
 * 2. Signing out removes the parent's data from the phone's storage, after `store/parentData.ts` has set it aside. Requests that have
 *    still to reach the server stay in the journal of `shared/errands`, and are sent when the same parent signs in again.
 * 3. The open pages stay below the login page: see `phone/audience.ts`.
 * 4. When the same parent signs in again, their pages and drafts are as they were, even if the app was closed in between: the
 *    address of the login page holds the page to return to, and whose page that is. When somebody else signs in, the pages
 *    are closed and the data that was set aside is deleted.
 *
 * A parent may also sign in while another one is still signed in, for example in another window. The first parent's data and pages are
 * then treated as if their login had expired.
 */

export const LOGIN_PAGE = '/pages/login/index'
/** Several calls of `toLoginPage` within this time open the page only once. */
const LOGIN_PAGE_DEBOUNCE = 500

interface LoginPageOptions {
  /** "reLaunch" closes all other pages. */
  mode?: 'navigateTo' | 'reLaunch'
  /** Replaces the query that names the page to return to. */
  queryString?: string
}

const isLoginPage = () => `/${topPage()?.route}` === LOGIN_PAGE

function queryToReturnHere() {
  const page = topPage()
  if (!page || isLoginPage()) return ''
  const owner = addressOwner()
  const parameters = [
    `redirect=${encodeURIComponent(`/${page.fullPath}`)}`,
    owner && `of=${String(owner)}`,
    page.needsStoredData && 'stored=1',
  ]
  return `?${parameters.filter(Boolean).join('&')}`
}

let openingTimer: ReturnType<typeof setTimeout> | undefined

/** Opens the login page after a short delay, unless a parent signs in or out in the meantime. The last of several calls counts. */
export function toLoginPage({ mode = 'navigateTo', queryString }: LoginPageOptions = {}) {
  const token = session.token()
  clearTimeout(openingTimer)
  openingTimer = setTimeout(() => {
    if (isLoginPage() || session.token() !== token) return
    const url = LOGIN_PAGE + (queryString ?? queryToReturnHere())
    void (mode === 'navigateTo' ? openPage(url) : relaunch(url))
  }, LOGIN_PAGE_DEBOUNCE)
}

/** Pages send these requests in the background, also for a guest: if the server wants a login for them, the login page does not open. */
const BACKGROUND_URLS = [
  '/studyCentre/findStudyBookToDay',
  '/studyCentre/findStudyToDay',
  '/parent/getUserInfo',
  '/parent/news/selectNews',
  '/parent/news/addView',
  '/parent/videoAlbum/addVideoView',
  '/parent/goods/selectGoods',
  '/bookUnit/selectBookStudy',
  '/api/public/config/selectByCode',
]
/** When the login expires, several requests may fail at once. After the first one is handled, the others are ignored for this time. */
const REPEATED_EXPIRY_WINDOW = 2500
/** Leaves time to read the toast that says why the login page opens. */
const LOGIN_PAGE_DELAY = 1500

const isGuestInBackground = (url: string) => BACKGROUND_URLS.some((part) => url.includes(part)) && !hasUserInfo()

let ignoredUntil = 0

/** Signs out, tells the parent why and opens the login page. Does so only once if several requests fail as the login has expired. */
function endExpiredLogin(code: unknown, body: unknown) {
  if (performance.now() < ignoredUntil) return
  ignoredUntil = performance.now() + REPEATED_EXPIRY_WINDOW
  const message = getAuthErrorMessage(code, body)
  // A guest is not signed out: this would delete data that they need after signing in, such as who has invited them.
  if (session.token() || hasUserInfo()) session.logout()
  // Pages report the same failure in their own words, such as "保存失败" (not saved). The parent must read the reason.
  toast(message === 'token已过期' ? '您的账号已被其他设备登录，请重新登录' : message, { duration: 2000, prevails: true })
  // If the parent was already on the login page, they may have signed in by then.
  setTimeout(() => session.token() || toLoginPage(), LOGIN_PAGE_DELAY)
}

/** Called before a request is sent. Returns the function to call if the server answers that the login has expired. */
export function createExpiredLoginHandler(url: string, ignoresExpiredLogin = false) {
  const token = session.token()
  const page = topPage()
  // Until the user touches a page, its requests only load what it shows.
  const isLoadedByPage = !page?.touched
  // When a page is closed, it may save its state. A guest need not sign in for that.
  const isClosingForGuest = !token && page?.onTop.value === false
  return (code: unknown, body: unknown) => {
    // If the token has changed, the parent has already signed out, or signed in again.
    if (isClosingForGuest || session.token() !== token || ignoresExpiredLogin || isGuestInBackground(url)) return
    // The page can't load for a guest. When they go back from the login page without signing in, this page is skipped.
    // Tab pages are never skipped.
    if (page && isLoadedByPage && !token) page.turnsGuestsAway = !page.declaration.tab
    endExpiredLogin(code, body)
  }
}
