import { shallowRef, watch } from 'vue'
import type { PronunciationMode } from '@/api/wordGroupRecord'
import { getStored, onStoredElsewhere, store } from '@/phone/storage'

const KEY = 'pronunciationMode'
const read = (): PronunciationMode => (Number(getStored(KEY)) === 2 ? 2 : 1)

/** The accent in which the app speaks words, on all pages: 1 British, 2 American. Lessons and tests read it only when they start. */
export const pronunciationMode = shallowRef(read())
onStoredElsewhere(KEY, () => (pronunciationMode.value = read()))
watch(pronunciationMode, (mode) => store(KEY, mode), { immediate: true, flush: 'sync' })
