import { usePage } from '@/phone/pages'
import { rpxToPx } from '@/shared/screen/system'

/** So long after the page was last scrolled, it is left where it is. */
const REST = 1500
const BELOW_TOP = 200

/** Brings the sentence that is being read near the top, unless the page is being scrolled. */
export function useSentenceScroll() {
  const page = usePage()
  let scrolledAt = -Infinity
  page.onScroll(() => (scrolledAt = performance.now()))

  return function scrollToSentence(id: number) {
    const block = page.rect(`#sentence-${id}`)
    const { scroller } = page
    if (!block || !scroller || performance.now() - scrolledAt < REST) return
    const top = scroller.scrollTop + block.top - scroller.getBoundingClientRect().top
    page.scrollTo(Math.max(top - rpxToPx(BELOW_TOP), 0), true)
  }
}
