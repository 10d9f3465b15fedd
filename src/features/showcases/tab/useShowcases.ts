import { computed, reactive, shallowRef } from 'vue'
import { selectNews } from '@/api/news'
import { readStoredRecord, store } from '@/phone/storage'
import { usePagedList } from '@/shared/controls/usePagedList'
import { CATEGORIES, type Category } from './showcases'

const ELEGANCE_CACHE_KEY = 'elegance-active'

/** Returns the menu of a category and the cards of its chosen item. The phone stores the choice for the next start of the app. */
export function useShowcases() {
  const category = shallowRef<Category>(CATEGORIES[0])
  /** Id of the chosen menu item, or 0. */
  const leftId = shallowRef(readStoredRecord<{ leftId?: number | null }>(ELEGANCE_CACHE_KEY)?.leftId ?? 0)

  const fetchNews = async (parentId: number) => (await selectNews({ parentId, type: category.value.type }))?.list
  const menu = usePagedList(() => fetchNews(0), { log: '获取左侧风采列表失败' })
  const cards = usePagedList(() => fetchNews(leftId.value), { log: '获取右侧风采列表失败' })

  const remember = () => store(ELEGANCE_CACHE_KEY, { tab: category.value.key, leftId: leftId.value || null })

  async function reload() {
    if (await menu.reload()) {
      if (menu.items.some(({ id }) => id === leftId.value)) await cards.reload()
      else await choose(menu.items[0]!.id)
    } else if (menu.state === 'empty') {
      leftId.value = 0
      cards.clear()
    }
    remember()
  }

  /** Loads what was not loaded yet or has failed. */
  async function load() {
    if (menu.state === 'new' || menu.state === 'failed') await reload()
    else if (cards.state === 'failed') await cards.reload()
  }

  function chooseCategory(chosen: Category) {
    if (chosen === category.value) return load()
    category.value = chosen
    leftId.value = 0
    menu.clear()
    cards.clear()
    return reload()
  }

  async function choose(id: number) {
    if (id === leftId.value) return
    leftId.value = id
    remember()
    await cards.restart()
  }

  return reactive({
    category,
    menu,
    leftId,
    cards,
    /** The state of the cards or, as long as there is no menu, of the menu. */
    state: computed(() => {
      const { state } = menu.items.length ? cards : menu
      return state === 'new' ? 'loading' : state
    }),
    reload,
    load,
    chooseCategory,
    choose,
  })
}
