import { computed } from 'vue'
import { aiSentenceTranslateOut, getAiQuestion, type AiReadingArticle } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { useRecord } from '@/shared/controls/useRecord'
import { waitForSave } from '@/shared/errands/delivery'
import { workIdOf } from '@/shared/errands/journal'

/** An article, or an empty object until it has loaded. */
export type Article = Partial<AiReadingArticle>

/** Returns the sentences of all paragraphs. */
export const sentencesOf = ({ paragraphs }: Article) => paragraphs?.flatMap(({ sentences }) => sentences ?? []) ?? []

/** Loads an article. Rejects if there is none, or if it has no sentences. With `mayBeEmpty`, an article without sentences is returned. */
export async function fetchArticle(id: string, { mayBeEmpty = false } = {}) {
  // The article contains the child's translation. If that is being saved, wait for it.
  await waitForSave(workIdOf(aiSentenceTranslateOut, id))
  const article = await getAiQuestion({ id })
  const isUsable = mayBeEmpty ? article : sentencesOf(article ?? {}).some(({ englishContent }) => englishContent)
  if (!isUsable) throw new Error('no article, or one without sentences')
  return article
}

/** Loads an article whenever the page shows. For the options, see `fetchArticle`. */
export function useArticle(id: string, options?: { mayBeEmpty: boolean }) {
  const record = useRecord(() => fetchArticle(id, options), { log: '获取文章失败:' })
  usePage().onShow(record.reload)
  return { article: computed((): Article => record.data ?? {}), state: computed(() => record.state), reload: record.reload }
}
