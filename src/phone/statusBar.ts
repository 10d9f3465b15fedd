import { onScopeDispose, shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'
import { topPage, usePage, type Page } from './pages'

/** The colour of the clock and the signs: "light" over a dark ground. */
type StatusBarSigns = 'light' | 'dark'

const wishes = shallowReactive(new Set<{ page: Page; signs: MaybeRefOrGetter<StatusBarSigns | undefined> }>())

/** Colours the status bar while the calling component stands and its page is on top. The latest wish holds; `undefined` is none. */
export function useStatusBar(signs: MaybeRefOrGetter<StatusBarSigns | undefined>) {
  const wish = { page: usePage(), signs }
  wishes.add(wish)
  onScopeDispose(() => wishes.delete(wish))
}

/** Without a wish the signs follow the title's colour in the route table. */
export function statusBarSigns(): StatusBarSigns {
  const top = topPage()
  const wished = [...wishes]
    .map(({ page, signs }) => (page === top ? toValue(signs) : undefined))
    .filter(Boolean)
    .at(-1)
  return wished ?? (top?.declaration.titleColor === '#ffffff' ? 'light' : 'dark')
}
