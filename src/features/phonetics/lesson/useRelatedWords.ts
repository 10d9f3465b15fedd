import { shallowRef, watch } from 'vue'
import { selectWordByIds, type PhoneticItem, type RelatedWord } from '@/api/phonetic'

/** The words that carry the present symbol's sound. They stay until those of the next have come. */
export function useRelatedWords(current: () => PhoneticItem | undefined) {
  const words = shallowRef<RelatedWord[]>([])

  async function getSelectWordByIds(item: PhoneticItem) {
    try {
      const answer = await selectWordByIds({ wordIds: item.wordIds })
      if (item === current()) words.value = answer ?? []
    } catch (error) {
      console.error('no related words', error)
    }
  }
  watch(current, (item) => item && getSelectWordByIds(item), { immediate: true })

  return words
}
