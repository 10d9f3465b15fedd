import { createPinia } from 'pinia'
import { createApp, h, watch } from 'vue'
import { getCachedUserId } from '@/api/student'
import { WEB_SHARE_BASE } from '@/http/hosts'
import { httpInterceptor } from '@/http/interceptor'
import { interceptNavigation, onPageLoadFailure, relaunch, reloadApp, setSignedInParent, startPages, topPage } from '@/phone/pages'
import PhoneScreen from '@/phone/PhoneScreen.vue'
import { interceptRequests } from '@/phone/request'
import { resolveRoute } from '@/phone/routes'
import { hideToast, modal, toast } from '@/phone/screen'
import { setShareHost } from '@/phone/share'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { removeOldEntries } from '@/shared/errands/journal'
import { resolveOrders } from '@/shared/errands/outcomes'
import { tabbarStore } from '@/shared/navigation/tabbar'
import { pause } from '@/shared/time/pause'
import { waitAtMost } from '@/shared/time/waitAtMost'
import { connectSession } from '@/store/token'
import '@/phone/phone.css'
import { watchOrientation } from './portrait'
import { askPrivacy } from './privacy'
import RootFrame from './RootFrame.vue'
import { ENTRY_PAGE, routes } from './routes'
import './theme.css'
import { warmUp } from './warmUp'

/** Highlights a page's tab as soon as the navigation begins, before the page has loaded. */
const navigateToInterceptor = (url: string) => tabbarStore.setAutoCurIdx(`/${resolveRoute(url, topPage()?.route ?? '')}`)

const SERVER_TIMEOUT = 3000

/** Whether the app's own server can be reached: if not, a reload would show the browser's error page. A slow server counts as reachable. */
async function canReload() {
  let isReachable = true
  const request = fetch(location.pathname, { cache: 'no-store' }).then(
    ({ ok }) => (isReachable = ok),
    () => (isReachable = false),
  )
  await waitAtMost(SERVER_TIMEOUT, request)
  return isReachable
}

/** Asks the user to reload the app, as it can't start. Asks again until the server can be reached. */
async function askToReload() {
  hideToast()
  await modal({ title: '页面没有加载出来', content: '请检查网络后再试一次', confirmText: '重试', cancelText: false })
  if (await canReload()) location.reload()
  else await askToReload()
}

const hasTheme = () => !!getComputedStyle(document.documentElement).getPropertyValue('--ground')

/** If the app's main style sheet has failed to load, requests it again until it is there. For those of the pages, Vite does the same. */
async function loadMissingTheme() {
  const link = document.querySelector('link[rel=stylesheet]')
  if (!link || hasTheme()) return
  const newLink = link.cloneNode() as HTMLLinkElement
  const settled = new Promise((resolve) => (newLink.onload = newLink.onerror = resolve))
  link.replaceWith(newLink)
  await settled
  if (!hasTheme()) await pause(500)
  await loadMissingTheme()
}

/**
 * Offers to reload the app when code of a page could not be loaded at the second attempt either. The app then opens that page. Nothing else
 * helps: after a new release, the code has another address, and older versions of Chrome don't request a script again that has failed.
 */
const offerReload = useSubmitOnce(async (url: string) => {
  // The app was opened on this page. Open the home page instead, whose code is always there.
  if (!topPage()) await relaunch(`/${ENTRY_PAGE}`)
  // The next tap loads the page again, and nothing that the user has typed is lost.
  else if (!(await canReload())) return toast('网络错误，换个网络试试')
  const content = '应用可能已更新。重新加载后会打开此页，未保存的内容会丢失。'
  while ((await modal({ title: '页面没有加载出来', content, confirmText: '重新加载' })) === 'confirm') {
    if (await canReload()) return reloadApp(url)
    toast('网络错误，换个网络试试')
  }
})

export async function start() {
  await loadMissingTheme()
  interceptRequests((options) => httpInterceptor.invoke(options))
  interceptNavigation(navigateToInterceptor)
  setShareHost(WEB_SHARE_BASE)
  onPageLoadFailure((url) => void offerReload(url))

  const app = createApp({ render: () => h(PhoneScreen, { frame: RootFrame }) })
  app.use(createPinia())
  connectSession()
  watch(getCachedUserId, setSignedInParent, { immediate: true, flush: 'sync' })
  removeOldEntries()
  app.mount('#app')
  const mayStart = await askPrivacy().catch(askToReload)
  if (!mayStart) return
  watchOrientation()
  await startPages(routes, ENTRY_PAGE)
  resolveOrders()
  if (import.meta.env.PROD) warmUp(routes)
}
