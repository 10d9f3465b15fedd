import { createApp, effectScope, markRaw } from 'vue'
import { Page, pageKey } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'

/** Runs `setUp` as part of a page, and shows that page. */
export function onShownPage<T>(setUp: () => T) {
  const page = new Page(emptyPage('p'), markRaw({}), 'p')
  const made = createApp({})
    .provide(pageKey, page)
    .runWithContext(() => effectScope(true).run(setUp)!)
  page.onTop.value = true
  page.becomeReady(null, null)
  return { page, ...made }
}
