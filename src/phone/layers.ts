import { computed, onBeforeUnmount, onMounted, shallowReactive, watch } from 'vue'
import { offerBackPress, topPage, usePage, type Page } from './pages'
import { screen } from './screen'

/** A dialog that lies over its page. */
interface Layer {
  page: Page
  priority: number
  /** Whether the back press closes it. */
  isClosable: () => boolean
}

/** The open layers of all pages, in the order in which they were opened. */
const openLayers = shallowReactive<Layer[]>([])

/** Returns the layer that covers the page's other layers: the last one of those with the highest priority. */
const topLayer = (page?: Page) =>
  openLayers
    .filter((layer) => layer.page === page)
    .reduce<Layer | undefined>((top, layer) => (top && top.priority > layer.priority ? top : layer), undefined)

/** Makes the calling component a layer over its page. */
export function useLayer(priority: number, isClosable: () => boolean) {
  const layer: Layer = { page: usePage(), priority, isClosable }
  openLayers.push(layer)
  onBeforeUnmount(() => openLayers.splice(openLayers.indexOf(layer), 1))
  return {
    isTop: computed(() => topLayer(layer.page) === layer),
    /** Whether a layer with a higher priority must close first. Layers without a priority don't wait. */
    isWaiting: computed(() => priority > 0 && (topLayer(layer.page)?.priority ?? 0) > priority),
  }
}

/** Returns what the user can reach: the phone's own dialog, or else the page's top layer, or else the page. All below it must be `inert`. */
export const inFront = () => screen.sheets.at(-1) ?? topLayer(topPage()) ?? topPage()

/** Browsers that don't know `inert` yet get the attribute with the text "false" in place of none. */
const COVERED = '[inert]:not([inert=false])'
const DIALOG = `:is([role$=dialog], [role=menu]):not(${COVERED}, ${COVERED} *)`

/**
 * Moves the focus into a dialog when it opens, and back to where it was when it closes, or when the user returns to a page. Escape closes
 * a dialog as the back press does, but no page.
 */
export function useDialogFocus() {
  /** The element that had the focus last, for each page and dialog. */
  const focused = new WeakMap<object, HTMLElement>()

  function moveFocus(front: ReturnType<typeof inFront>) {
    const last = front && focused.get(front)
    // On a touch screen, the on-screen keyboard would open again.
    const opensKeyboard = last?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches
    const dialog = document.querySelector<HTMLElement>(DIALOG)
    if (dialog) dialog.tabIndex = -1
    const target = last?.isConnected && !opensKeyboard ? last : dialog
    target?.focus({ preventScroll: true })
  }
  // This runs before the `mounted` hooks of the dialog's components, so a field that focuses itself keeps the focus.
  watch(inFront, moveFocus, { flush: 'post' })

  onMounted(() => {
    addEventListener('focusin', ({ target }) => {
      const front = inFront()
      if (front) focused.set(front, target as HTMLElement)
    })
    addEventListener('keydown', ({ key, isComposing }) => {
      if (key === 'Escape' && !isComposing && (screen.sheets.length || topLayer(topPage())?.isClosable())) offerBackPress()
    })
  })
}
