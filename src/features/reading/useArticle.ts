import { computed } from 'vue'
import { aiSentenceTranslateOut, getAiQuestion, type AiReadingArticle } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { waitForSave } from '@/shared/errands/delivery'
import { workIdOf } from '@/shared/errands/journal'

/** An article as far as it is known: an empty record before the first answer. */
export type Article = Partial<AiReadingArticle>

/** In running order, through all paragraphs. */
export const sentencesOf = ({ paragraphs }: Article) => paragraphs?.flatMap(({ sentences }) => sentences ?? []) ?? []

/** Rejects also when there is nothing to read. */
export async function fetchArticle(id: string) {
  // The rest of its translation may be on its way.
  await waitForSave(workIdOf(aiSentenceTranslateOut, id))
  const article = await getAiQuestion({ id })
  if (!sentencesOf(article ?? {})[0]?.englishContent) throw new Error('an article without sentences')
  return article
}

/** The article, brought up to date at every show. */
export function useArticle(id: string) {
  const record = useRecord(() => fetchArticle(id), { log: '获取文章失败:' })
  usePage().onShow(record.reload)
  return { article: computed((): Article => record.data ?? {}), state: computed(() => record.state), reload: record.reload }
}
