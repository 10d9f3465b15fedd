import { computed, reactive, shallowRef } from 'vue'
import type { FailureOptions } from './failure'
import { useRecord } from './useRecord'

/**
 * A record for each of `tabs`, of which the first is open. While a tab is loaded for the first time, the earlier
 * one's record stays; when nothing comes, it goes, as it would tell something false under the new tab.
 */
export function useTabRecords<Tab, Data>(
  tabs: readonly Tab[],
  load: (tab: Tab) => Promise<Data | null | undefined>,
  options?: FailureOptions,
) {
  const records = tabs.map((tab) => useRecord(() => load(tab), options))
  const index = shallowRef(0)
  const open = computed(() => records[index.value]!)

  return reactive({
    /** Of the open tab. */
    index,
    data: computed<Data | undefined>((earlier) => open.value.data ?? (open.value.state === 'loading' ? earlier : undefined)),
    state: computed(() => open.value.state),
    reload: () => open.value.reload(),
    choose(chosen: number) {
      index.value = chosen
      return open.value.reload()
    },
  })
}
