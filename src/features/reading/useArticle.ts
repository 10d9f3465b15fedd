import { shallowRef } from 'vue'
import { getAiQuestion, type AiReadingArticle } from '@/api/aiReading'
import { usePage } from '@/phone/pages'

/** An article as far as it is known: an empty record before the first answer. */
export type Article = Partial<AiReadingArticle>

/** In running order, through all paragraphs. */
export const sentencesOf = ({ paragraphs }: Article) => paragraphs?.flatMap(({ sentences }) => sentences ?? []) ?? []

/** The article, loaded again at every show. A load that fails leaves it as it was. */
export function useArticle(id: string) {
  const article = shallowRef<Article>({})
  /** Nothing of it is known, and no answer is on its way. */
  const failed = shallowRef(false)
  let latest = 0

  async function reload() {
    const mine = ++latest
    failed.value = false
    try {
      const answer = await getAiQuestion({ id })
      if (mine === latest) article.value = answer ?? {}
    } catch (error) {
      console.error('获取文章失败:', error)
      if (mine === latest) failed.value = !article.value.id
    }
  }

  usePage().onShow(reload)
  return { article, failed, reload }
}
