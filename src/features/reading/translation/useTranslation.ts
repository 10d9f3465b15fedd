import { computed, reactive, shallowRef } from 'vue'
import { aiSentenceTranslateOut, type AiSentence, type AiSentenceUserContentDTO, type TranslationPair } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { workIdOf } from '@/shared/errands/journal'
import { useProgress } from '@/shared/errands/progress'
import { toParameter } from '@/shared/navigation/parameters'
import { fetchArticle, sentencesOf } from '../useArticle'

/** `isFinish` may also be text, or missing if the sentence was never saved. */
const isUnfinished = ({ isFinish }: AiSentence) => !Number(isFinish)

const rowOf = ({ aiReadingId, id, isFinish, content }: AiSentence) => ({ aiReadingId, sentenceId: id, isFinish, content })

/**
 * The child translates an article sentence by sentence. The translations are saved whenever the page is hidden. At the next visit, the
 * child goes on with the first unfinished sentence.
 */
export function useTranslation() {
  const page = usePage<{ id?: string }>()
  const { id = '' } = page.query

  const sentences = shallowRef<AiSentence[]>([])
  const progress = useProgress<AiSentenceUserContentDTO[]>({
    workId: workIdOf(aiSentenceTranslateOut, id),
    getProgress: (unsent) => (sentences.value.length ? sentences.value.map(rowOf) : unsent),
  })
  const index = shallowRef(0)
  /** `reviewed`: the child has handed in the sentence, and sees the reference translation. */
  const step = shallowRef<'answering' | 'reviewed' | 'finished'>('answering')
  const sentence = computed(() => sentences.value[index.value])
  /** The text that the child has typed before the sentences have loaded. */
  const earlyText = shallowRef('')
  const text = computed({
    get: () => (sentence.value ? (sentence.value.content ?? '') : earlyText.value),
    set: (content) => (sentence.value ? change({ content }) : (earlyText.value = content)),
  })
  /** Whether the sentences could not be loaded. */
  const failed = shallowRef(false)
  let latestLoad = 0

  function change(fields: Partial<AiSentence>) {
    sentences.value = sentences.value.map((other, position) => (position === index.value ? { ...other, ...fields } : other))
    progress.keep()
  }

  async function load() {
    const thisLoad = ++latestLoad
    const unsentBefore = progress.unsent()
    failed.value = false
    try {
      const article = await fetchArticle(id)
      if (thisLoad !== latestLoad || step.value === 'finished') return
      // Translations that are stored on the phone replace those in the article. If they were sent to the server during this request, only
      // `unsentBefore` still has them, and the article may lack them.
      const rows = progress.unsent() ?? unsentBefore ?? []
      const isFirstLoad = !sentences.value.length
      sentences.value = sentencesOf(article).map((loaded) => {
        const { isFinish, content } = rows.find(({ sentenceId }) => sentenceId === loaded.id) ?? loaded
        return { ...loaded, isFinish, content }
      })
      const unfinished = sentences.value.findIndex(isUnfinished)
      if (unfinished >= 0) {
        index.value = unfinished
        step.value = 'answering'
      } else if (isFirstLoad && rows.length) {
        // The child has translated all sentences on an earlier visit, but the server hadn't received them when this page opened.
        return finish()
      }
      if (earlyText.value) [text.value, earlyText.value] = [text.value + earlyText.value, '']
    } catch (error) {
      console.error('获取文章失败:', error)
      if (thisLoad === latestLoad) failed.value = !sentences.value.length
    }
  }

  function finish() {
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
    } else finish()
  }

  page.onShow(load)

  return reactive({ sentence, index, count: computed(() => sentences.value.length), step, text, failed, load, handleSubmit })
}
