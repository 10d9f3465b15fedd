import { createApp } from 'vue'
import { Page, pageKey } from '@/phone/pages'
import { emptyPage } from '@/phone/testing'

/** Runs `setup` in the component of a visible page, and returns what it has made. */
export function onPage<Made>(setup: () => Made) {
  const page = new Page(emptyPage('test'), {}, 'test')
  let made!: Made
  createApp({ setup: () => ((made = setup()), () => null) })
    .provide(pageKey, page)
    .mount(document.createElement('div'))
  page.onTop.value = true
  page.becomeReady(null, null)
  return { page, made }
}
