import { shallowRef, watch } from 'vue'
import type { PronunciationMode } from '@/api/wordGroupRecord'
import { getStored, onStoredElsewhere, store } from '@/phone/storage'

const KEY = 'pronunciationMode'
const read = (): PronunciationMode => (Number(getStored(KEY)) === 2 ? 2 : 1)

/**
 * The accent chosen on this phone, one for all pages; British until another one is.
 * A lesson or test takes its value at the start and keeps to it.
 */
export const pronunciationMode = shallowRef(read())
onStoredElsewhere(KEY, () => (pronunciationMode.value = read()))
watch(pronunciationMode, (mode) => store(KEY, mode), { immediate: true, flush: 'sync' })
