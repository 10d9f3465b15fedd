import { createPinia } from 'pinia'
import { createApp, h, watch } from 'vue'
import { getCachedUserId } from '@/api/student'
import { WEB_SHARE_BASE } from '@/http/hosts'
import { httpInterceptor } from '@/http/interceptor'
import { interceptNavigation, onPageLoadFailure, reloadApp, setSignedInParent, startPages, topPage } from '@/phone/pages'
import PhoneScreen from '@/phone/PhoneScreen.vue'
import { interceptRequests } from '@/phone/request'
import { resolveRoute } from '@/phone/routes'
import { hideToast, modal, toast } from '@/phone/screen'
import { setShareHost } from '@/phone/share'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'
import { removeOldEntries } from '@/shared/errands/journal'
import { resolveOrders } from '@/shared/errands/outcomes'
import { tabbarStore } from '@/shared/navigation/tabbar'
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

const RELOAD_QUESTION = { title: '页面没有加载出来', content: '请检查网络后再试一次', confirmText: '重试' } as const

/** A reload without a network would show the browser's error page. */
const canReload = () => navigator.onLine

/**
 * Asks the user to reload the app when its first page could not be loaded. Only a reload helps: the browser remembers that the page's
 * code has failed to load, and doesn't request it again. Asks again until the reload is possible.
 */
async function askToReload() {
  hideToast()
  if ((await modal({ ...RELOAD_QUESTION, cancelText: false })) === 'confirm' && canReload()) location.reload()
  else await askToReload()
}

/**
 * Called when code of a page could not be loaded. If there is a network, a new release may have replaced that code: offers to reload the app,
 * which then opens the page.
 */
const offerReload = useSubmitOnce(async (url: string) => {
  // The first page has its own question.
  if (!topPage()) return
  if (!canReload()) toast('网络错误，换个网络试试')
  else if ((await modal(RELOAD_QUESTION)) === 'confirm') reloadApp(url)
})

export async function start() {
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
  if (!(await startPages(routes, ENTRY_PAGE))) return askToReload()
  resolveOrders()
  if (import.meta.env.PROD) warmUp(routes)
}
