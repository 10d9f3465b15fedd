import { onScopeDispose, shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'
import { topPage, usePage, type Page } from './pages'

/** The colour of the clock and the icons in the status bar: "light" over a dark background. */
type StatusBarSigns = 'light' | 'dark'

const wishes = shallowReactive(new Set<{ page: Page; signs: MaybeRefOrGetter<StatusBarSigns | undefined> }>())

/**
 * Sets the status bar's colour while the calling component is mounted and its page is on top. If several components call this, the last one
 * that doesn't give `undefined` wins.
 */
export function useStatusBar(signs: MaybeRefOrGetter<StatusBarSigns | undefined>) {
  const wish = { page: usePage(), signs }
  wishes.add(wish)
  onScopeDispose(() => wishes.delete(wish))
}

/** Returns the colour that a component has set, or else the colour of the page's title in the route table. */
export function statusBarSigns(): StatusBarSigns {
  const top = topPage()
  const wished = [...wishes]
    .map(({ page, signs }) => (page === top ? toValue(signs) : undefined))
    .filter(Boolean)
    .at(-1)
  return wished ?? (top?.declaration.titleColor === '#ffffff' ? 'light' : 'dark')
}
