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
  let latest = 0

  usePage().onShow(async () => {
    const mine = ++latest
    try {
      const answer = await getAiQuestion({ id })
      if (mine === latest) article.value = answer ?? {}
    } catch (error) {
      console.error('获取文章失败:', error)
    }
  })
  return article
}
