import { addressOwner } from '@/phone/address'
import { openPage, relaunch, topPage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getAuthErrorMessage } from './messages'
import { hasUserInfo, session } from './session'

/*
 * The way to the login page, and what happens when a login expires:
 *
 * 1. The server refuses a request, and `http.ts` calls what `prepareForRefusal` gave it as the request left. Unless
 *    that is no news, as to a guest, the parent is signed out, told why and led to the login page.
 * 2. Signing out clears the phone of all that is the parent's. `store/token.ts` puts it aside. What has still to reach
 *    the server stays in the journal of `shared/errands`, where nobody else finds it.
 * 3. Their pages stay open beneath the login page: see "Whom the pages are shown to" in `phone/pages.ts`.
 * 4. Once the same parent has signed in, they find pages and drafts as they were, also when the app was closed
 *    meanwhile. For anybody else the pages close, and what was put aside is dropped. The address of the login page tells
 *    whose page it leads back to.
 *
 * Whoever is still signed in when somebody signs in, perhaps in another window, is signed out in the same way (2 to 4).
 */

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
  if (!page || isLoginPage()) return ''
  const owner = addressOwner()
  return `?redirect=${encodeURIComponent(`/${page.fullPath}`)}${owner ? `&of=${String(owner)}` : ''}`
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

/** Calls that a guest's pages make in the background: being signed out is no news there. */
const AUTH_SKIP_URL_PARTS = [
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
const AUTH_LOCK = 2500
const BEFORE_LOGIN_PAGE = 1500

const shouldSilentAuthError = (url: string) => AUTH_SKIP_URL_PARTS.some((part) => url.includes(part)) && !hasUserInfo()

let authUiLockUntil = 0

/** Signs out, says why and leads to the login page: once, however many requests meet the expired login. */
function triggerAuthExpiredUi(code: unknown, body: unknown) {
  if (performance.now() < authUiLockUntil) return
  authUiLockUntil = performance.now() + AUTH_LOCK
  const message = getAuthErrorMessage(code, body)
  // A guest keeps what waits for their sign-in, such as who invited them.
  if (session.token() || hasUserInfo()) session.logout()
  toast(message === 'token已过期' ? '您的账号已被其他设备登录，请重新登录' : message, { duration: 2000 })
  // Somebody may be on the login page already, and done with it by then.
  setTimeout(() => session.token() || toLoginPage(), BEFORE_LOGIN_PAGE)
}

/** Gives what to do when the request that is about to leave meets an expired login. */
export function prepareForRefusal(url: string, hidesErrors = false) {
  const sender = session.token()
  const page = topPage()
  const isUnbidden = !page?.touched
  // Between two pages, the one that closes sends what it has left: a guest need not sign in for that.
  const isFarewell = !sender && page?.onTop.value === false
  return (code: unknown, body: unknown) => {
    // What an earlier sign-in is told says nothing about the present one.
    if (isFarewell || session.token() !== sender || hidesErrors || shouldSilentAuthError(url)) return
    if (page && isUnbidden && !sender) page.turnsGuestsAway = !page.declaration.tab
    triggerAuthExpiredUi(code, body)
  }
}
