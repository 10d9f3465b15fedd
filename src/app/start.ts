import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { httpInterceptor } from '@/http/interceptor'
import { interceptNavigation, startPages, topPage, whenPageFails } from '@/phone/pages'
import PhoneScreen from '@/phone/PhoneScreen.vue'
import { interceptRequests } from '@/phone/request'
import { resolveRoute } from '@/phone/routes'
import { toast } from '@/phone/screen'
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

export async function start() {
  interceptRequests((options) => httpInterceptor.invoke(options))
  interceptNavigation(navigateToInterceptor)
  whenPageFails(() => toast('网络错误，换个网络试试'))

  const app = createApp({ render: () => h(PhoneScreen, { frame: RootFrame }) })
  app.use(createPinia())
  connectSession()
  app.mount('#app')
  if (!(await askPrivacy())) return
  guardPortrait()
  await startPages(routes, ENTRY_PAGE)
  if (import.meta.env.PROD) void warmUp(routes)
}
