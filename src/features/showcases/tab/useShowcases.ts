import { shallowReactive } from 'vue'
import { selectNews, type NewsItem } from '@/api/news'
import { getStored, store } from '@/phone/storage'
import { CATEGORIES, type Category } from './showcases'

const ELEGANCE_CACHE_KEY = 'elegance-active'

/** The menu of a category and the cards of a menu item. An answer for a choice that has changed meanwhile is dropped. */
export function useShowcases() {
  const shown = shallowReactive({
    category: CATEGORIES[0] as Category,
    menu: [] as NewsItem[],
    leftId: null as number | null,
    cards: [] as NewsItem[],

    reload: () => fetchLeftList(() => (getStored(ELEGANCE_CACHE_KEY) as { leftId?: unknown } | undefined)?.leftId),

    chooseCategory(category: Category) {
      if (category === shown.category) return
      Object.assign(shown, { category, cards: [] })
      return fetchLeftList(() => undefined)
    },

    choose(id: number) {
      if (id === shown.leftId) return
      shown.leftId = id
      remember()
      return fetchRightList(id)
    },
  })

  const remember = () => store(ELEGANCE_CACHE_KEY, { tab: shown.category.key, leftId: shown.leftId })
  const fetchNews = async (parentId: number) => (await selectNews({ parentId, type: shown.category.type }))?.list ?? []

  /** `preferred` is asked when the menu has come, as an item may be tapped while it loads. */
  async function fetchLeftList(preferred: () => unknown) {
    const { category } = shown
    try {
      const menu = await fetchNews(0)
      if (category !== shown.category) return
      const chosen = menu.find(({ id }) => id === preferred()) ?? menu[0]
      Object.assign(shown, { menu, leftId: chosen?.id ?? null })
      if (chosen) await fetchRightList(chosen.id)
      else shown.cards = []
    } catch (error) {
      console.error('获取左侧风采列表失败', error)
    }
    remember()
  }

  async function fetchRightList(id: number) {
    const { category } = shown
    try {
      const cards = await fetchNews(id)
      if (category === shown.category && id === shown.leftId) shown.cards = cards
    } catch (error) {
      console.error('获取右侧风采列表失败', error)
    }
  }

  return shown
}
