import { computed, reactive, shallowRef } from 'vue'
import type { FailureOptions } from './failure'
import { useRecord } from './useRecord'

/**
 * Keeps a record for each of `tabs`. The first tab is selected at the start; `choose` selects another tab and loads its record. While this
 * happens for the first time, `data` is still the record of the previous tab, so that the page doesn't flicker. If the new record can't be
 * loaded, `data` becomes undefined.
 */
export function useTabRecords<Tab, Data>(
  tabs: readonly Tab[],
  load: (tab: Tab) => Promise<Data | null | undefined>,
  options?: FailureOptions,
) {
  const records = tabs.map((tab) => useRecord(() => load(tab), options))
  const index = shallowRef(0)
  const selected = computed(() => records[index.value]!)

  return reactive({
    /** The selected tab. */
    index,
    data: computed<Data | undefined>((previous) => selected.value.data ?? (selected.value.state === 'loading' ? previous : undefined)),
    state: computed(() => selected.value.state),
    reload: () => selected.value.reload(),
    choose(newIndex: number) {
      index.value = newIndex
      return selected.value.reload()
    },
  })
}
