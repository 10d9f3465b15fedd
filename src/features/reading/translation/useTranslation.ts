import { computed, reactive, shallowRef } from 'vue'
import { aiSentenceTranslateOut, type AiSentence, type AiSentenceUserContentDTO, type TranslationPair } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { workIdOf } from '@/shared/errands/journal'
import { useProgress } from '@/shared/errands/progress'
import { toParameter } from '@/shared/navigation/parameters'
import { fetchArticle, sentencesOf } from '../useArticle'

const isUnfinished = ({ isFinish }: AiSentence) => String(isFinish) === '0'

const rowOf = ({ aiReadingId, id, isFinish, content }: AiSentence) => ({ aiReadingId, sentenceId: id, isFinish, content })

/** An article translated sentence by sentence. It is saved whenever the page goes out of sight, and taken up where it stood. */
export function useTranslation() {
  const page = usePage<{ id?: string }>()
  const { id = '' } = page.query

  const sentences = shallowRef<AiSentence[]>([])
  const progress = useProgress<AiSentenceUserContentDTO[]>({
    workId: workIdOf(aiSentenceTranslateOut, id),
    getProgress: (left) => (left && !sentences.value.length ? left : sentences.value.map(rowOf)),
  })
  const index = shallowRef(0)
  const step = shallowRef<'answering' | 'reviewed' | 'finished'>('answering')
  const sentence = computed(() => sentences.value[index.value])
  /** Typed while there is no sentence yet. */
  const stray = shallowRef('')
  const text = computed({
    get: () => (sentence.value ? (sentence.value.content ?? '') : stray.value),
    set: (content) => (sentence.value ? change({ content }) : (stray.value = content)),
  })
  /** No sentence is known, and none is on its way. */
  const failed = shallowRef(false)
  let latestLoad = 0

  function change(fields: Partial<AiSentence>) {
    sentences.value = sentences.value.map((one, at) => (at === index.value ? { ...one, ...fields } : one))
    progress.keep()
  }

  async function load() {
    const mine = ++latestLoad
    const left = progress.unsent()
    failed.value = false
    try {
      const article = await fetchArticle(id)
      if (mine !== latestLoad || step.value === 'finished') return
      const rows = progress.unsent() ?? left ?? []
      const isFirst = !sentences.value.length
      sentences.value = sentencesOf(article).map((loaded) => {
        const { isFinish, content } = rows.find(({ sentenceId }) => sentenceId === loaded.id) ?? loaded
        return { ...loaded, isFinish, content }
      })
      const unfinished = sentences.value.findIndex(isUnfinished)
      if (unfinished >= 0) {
        index.value = unfinished
        step.value = 'answering'
      } else if (isFirst && rows.length) {
        // Finished on an earlier visit, of which the server has not heard.
        return handOver()
      }
      if (stray.value) [text.value, stray.value] = [text.value + stray.value, '']
    } catch (error) {
      console.error('获取文章失败:', error)
      if (mine === latestLoad) failed.value = !sentences.value.length
    }
  }

  function handOver() {
    step.value = 'finished'
    const pairs = sentences.value.map(({ id, content, englishContent }): TranslationPair => ({ id, content, englishContent }))
    const comparison = `/ai-reading/comparison?id=${encodeURIComponent(id)}&aiSentenceUserContentDTOs=${toParameter(pairs)}`
    page.after(600, () => void page.replace(comparison))
  }

  function handleSubmit() {
    if (!text.value.trim()) return toast('请输入翻译内容')
    if (!sentence.value || step.value === 'finished') return
    if (step.value === 'answering') {
      change({ isFinish: 1 })
      step.value = 'reviewed'
    } else if (index.value < sentences.value.length - 1) {
      index.value++
      step.value = 'answering'
    } else handOver()
  }

  page.onShow(load)

  return reactive({ sentence, index, count: computed(() => sentences.value.length), step, text, failed, load, handleSubmit })
}
