import { createPinia } from 'pinia'
import { createApp, h, watch } from 'vue'
import { getCachedUserId } from '@/api/student'
import { WEB_SHARE_BASE } from '@/http/hosts'
import { httpInterceptor } from '@/http/interceptor'
import { interceptNavigation, showPagesTo, startPages, topPage, whenPageFails } from '@/phone/pages'
import PhoneScreen from '@/phone/PhoneScreen.vue'
import { interceptRequests } from '@/phone/request'
import { resolveRoute } from '@/phone/routes'
import { hideToast, modal, toast } from '@/phone/screen'
import { leadSharesTo } from '@/phone/share'
import { removeOldEntries } from '@/shared/errands/journal'
import { resolveOrders } from '@/shared/errands/outcomes'
import { tabbarStore } from '@/shared/navigation/tabbar'
import { connectSession } from '@/store/token'
import '@/phone/phone.css'
import { guardPortrait } from './portrait'
import { askPrivacy } from './privacy'
import RootFrame from './RootFrame.vue'
import { ENTRY_PAGE, routes } from './routes'
import './theme.css'
import { warmUp } from './warmUp'

/** The tab bar marks a tab as soon as its page is asked for. */
const navigateToInterceptor = (url: string) => tabbarStore.setAutoCurIdx(`/${resolveRoute(url, topPage()?.route ?? '')}`)

/** Without a first page there is nothing to tap. A browser remembers code that failed to load, so only a new start helps. */
async function offerRestart() {
  hideToast()
  const question = { title: '页面没有加载出来', content: '请检查网络后再试一次', confirmText: '重试', cancelText: false } as const
  // Without a network the browser would show its own error page instead.
  if ((await modal(question)) === 'confirm' && navigator.onLine) location.reload()
  else await offerRestart()
}

export async function start() {
  interceptRequests((options) => httpInterceptor.invoke(options))
  interceptNavigation(navigateToInterceptor)
  leadSharesTo(WEB_SHARE_BASE)
  whenPageFails(() => toast('网络错误，换个网络试试'))

  const app = createApp({ render: () => h(PhoneScreen, { frame: RootFrame }) })
  app.use(createPinia())
  connectSession()
  watch(getCachedUserId, showPagesTo, { immediate: true, flush: 'sync' })
  removeOldEntries()
  app.mount('#app')
  const mayStart = await askPrivacy().catch(offerRestart)
  if (!mayStart) return
  guardPortrait()
  if (!(await startPages(routes, ENTRY_PAGE))) return offerRestart()
  resolveOrders()
  if (import.meta.env.PROD) warmUp(routes)
}
