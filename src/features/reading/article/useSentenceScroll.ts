import { usePage } from '@/phone/pages'
import { rpxToPx } from '@/shared/screen/system'

/** The page doesn't scroll by itself for this time after it was last scrolled. */
const AUTO_SCROLL_PAUSE = 1500
/** The distance between the sentence and the top of the page, in design units. */
const TOP_DISTANCE = 200

/** Returns a function that scrolls a sentence near the top of the page, unless the child is just scrolling. */
export function useSentenceScroll() {
  const page = usePage()
  let scrolledAt = -Infinity
  page.onScroll(() => (scrolledAt = performance.now()))

  return function scrollToSentence(id: number) {
    const sentence = page.rect(`#sentence-${id}`)
    const { scroller } = page
    if (!sentence || !scroller || performance.now() - scrolledAt < AUTO_SCROLL_PAUSE) return
    const top = scroller.scrollTop + sentence.top - scroller.getBoundingClientRect().top
    page.scrollTo(Math.max(top - rpxToPx(TOP_DISTANCE), 0), true)
  }
}
