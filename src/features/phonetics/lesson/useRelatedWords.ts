import { watch } from 'vue'
import { selectWordByIds, type PhoneticItem } from '@/api/phonetic'
import { usePagedList } from '@/shared/controls/usePagedList'

/** Loads the words that contain the sound of the current symbol. */
export function useRelatedWords(current: () => PhoneticItem | undefined) {
  const words = usePagedList(() => selectWordByIds({ wordIds: current()!.wordIds }), { log: 'no related words' })
  watch(current, (item) => item && void words.restart(), { immediate: true })
  return words
}
