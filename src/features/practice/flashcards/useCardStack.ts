/*
 * Keeps a child's place in a pile of word cards that is loaded page by page. A stored record and
 * the page query give the starting point, which seeds both the card list and `index`. The two move
 * functions change `index`, and watchers react by storing the study and loading pictures, so a
 * move needs no further call.
 */
import { computed, ref, watch } from 'vue'
import { getDictionaryWordByCategoryId } from '@/api/dictionaryWord'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { getWordCover } from './records'
import { readRecord, startOfStudy, STORAGE_KEY, storeRecord, type FlashcardStudyCache } from './stored'
import { useCardList } from './useCardList'

/** The pictures of this many following cards are loaded in advance. */
const PRELOADED_CARDS = 2

/** The cards of the category that was opened, and the index of the current one. After the last loaded card, `goNext` loads more. */
export function useCardStack() {
  const page = usePage<{ id?: string; index?: string }>()
  const stored = readRecord(STORAGE_KEY, (error) => console.error('读取闪卡学习缓存失败', error))
  const start = startOfStudy(stored, page.query)
  const { categoryId } = start

  const words = useCardList((query) => getDictionaryWordByCategoryId({ id: categoryId, ...query }), {
    log: '加载更多单词失败',
    toast: '加载失败',
  })
  words.resume({ items: start.list, nextPage: start.pageNum, total: start.total, ended: start.listFinished })

  const index = ref(start.index)
  const isLastLoaded = computed(() => index.value >= words.items.length - 1)
  // The larger number counts: with 20 reported and 23 loaded cards, the total is 23.
  const total = computed(() => Math.max(words.total, words.items.length))

  function goPrev() {
    if (index.value > 0) index.value--
  }

  async function goNext() {
    if (isLastLoaded.value) {
      const added = !!categoryId && (await words.more())
      // If the page was left during loading, neither the index nor a toast may follow.
      if (!page.alive) return
      // Checked again after the wait: without a further card, the index would point past the list.
      if (!added || isLastLoaded.value) return toast('已经是最后一个了')
    }
    index.value++
  }

  // Not immediate, so nothing is stored before the first change. The list is compared by
  // reference: a new array triggers this, a push into the old one does not.
  watch([index, () => words.items], () => {
    const study: FlashcardStudyCache = {
      list: words.items,
      index: index.value,
      categoryId,
      pageNum: words.nextPage,
      listFinished: words.state === 'end',
      total: total.value,
    }
    storeRecord(STORAGE_KEY, study)
  })

  watch(
    index,
    () => {
      // At index 4, this takes the cards 5 and 6. Near the end, `slice` just returns fewer.
      for (const word of words.items.slice(index.value + 1, index.value + 1 + PRELOADED_CARDS)) new Image().src = getWordCover(word)
    },
    { immediate: true },
  )

  return {
    index,
    total,
    word: computed(() => words.items[index.value]),
    isLoading: computed(() => words.state === 'loading'),
    isLast: computed(() => isLastLoaded.value && words.state === 'end'),
    goPrev,
    goNext,
  }
}
