import { shallowRef, watch } from 'vue'
import { usePage } from '@/phone/pages'

/** More rows than fit on a screen, but few enough that the phone draws them without a noticeable pause. */
const SLICE_LENGTH = 20
/** Time for the phone to react to taps before the next slice. */
const PAUSE = 16

/**
 * Returns the rows of a long list that arrives in one answer: the first ones at once, and the others soon after, slice by slice. Drawing
 * hundreds of rows at once would block the phone. After a reload, the new rows replace the old ones in the same way.
 */
export function useSlices<Item>(getRows: () => Item[]) {
  const page = usePage()
  const drawn = shallowRef<Item[]>([])
  let timer: ReturnType<typeof page.after>

  function draw(count: number) {
    const rows = getRows()
    const isComplete = count >= rows.length
    drawn.value = isComplete ? rows : [...rows.slice(0, count), ...drawn.value.slice(count)]
    if (!isComplete) timer = page.after(PAUSE, () => draw(count + SLICE_LENGTH))
  }

  watch(
    getRows,
    () => {
      clearTimeout(timer)
      draw(SLICE_LENGTH)
    },
    { immediate: true },
  )
  return drawn
}
