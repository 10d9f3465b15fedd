import { computed, reactive, shallowRef } from 'vue'
import { aiSentenceTranslateOut, type AiSentence, type TranslationPair } from '@/api/aiReading'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { toParameter } from '@/shared/navigation/parameters'
import { fetchArticle, sentencesOf } from '../useArticle'
import { draftsOf } from './drafts'

const isUnfinished = ({ isFinish }: AiSentence) => String(isFinish) === '0'

/** An article translated sentence by sentence. It is saved whenever the page goes out of sight, and taken up where it stood. */
export function useTranslation() {
  const page = usePage<{ id?: string }>()
  const { id = '' } = page.query
  const drafts = draftsOf(id)

  const sentences = shallowRef<AiSentence[]>([])
  const place = shallowRef(0)
  const step = shallowRef<'answering' | 'reviewed' | 'finished'>('answering')
  const sentence = computed(() => sentences.value[place.value])
  /** Typed while there is no sentence yet. */
  const stray = shallowRef('')
  const text = computed({
    get: () => (sentence.value ? (sentence.value.content ?? '') : stray.value),
    set: (content) => (sentence.value ? change({ content }) : (stray.value = content)),
  })
  /** No sentence is known, and none is on its way. */
  const failed = shallowRef(false)
  let latestLoad = 0
  let savesOnTheirWay = 0

  function change(fields: Partial<AiSentence>) {
    const changed = { ...sentence.value!, ...fields }
    sentences.value = sentences.value.map((one, index) => (index === place.value ? changed : one))
    drafts.keep(changed)
  }

  async function load() {
    const mine = ++latestLoad
    // A save that is confirmed meanwhile may still be missing from this answer.
    const unsaved = drafts.all()
    failed.value = false
    try {
      const article = await fetchArticle(id)
      if (mine !== latestLoad || step.value === 'finished') return
      const known = { ...unsaved, ...drafts.all() }
      const isFirst = !sentences.value.length
      sentences.value = sentencesOf(article).map((loaded) => ({ ...loaded, ...known[loaded.id] }))
      const unfinished = sentences.value.findIndex(isUnfinished)
      if (unfinished >= 0) {
        place.value = unfinished
        step.value = 'answering'
      } else if (isFirst && Object.keys(known).length) {
        // Finished on an earlier visit, of which the server has not heard.
        return handOver()
      }
      if (stray.value) [text.value, stray.value] = [text.value + stray.value, '']
    } catch (error) {
      console.error('获取文章失败:', error)
      if (mine === latestLoad) failed.value = !sentences.value.length
    }
  }

  async function save() {
    const rows = sentences.value.map(({ aiReadingId, id: sentenceId, isFinish, content }) => ({
      aiReadingId,
      sentenceId,
      isFinish,
      content,
    }))
    const sent = rows.length ? drafts.all() : {}
    savesOnTheirWay++
    try {
      await aiSentenceTranslateOut(rows)
      drafts.confirm(sent)
    } catch (error) {
      console.error('保存翻译失败:', error)
    } finally {
      savesOnTheirWay--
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
    } else if (place.value < sentences.value.length - 1) {
      place.value++
      step.value = 'answering'
    } else handOver()
  }

  page.onShow(load)
  page.onHide(save)
  // A page that closes in sight is hidden first, and has just saved.
  page.onUnload(() => void (savesOnTheirWay || save()))

  return reactive({ sentence, place, count: computed(() => sentences.value.length), step, text, failed, load, handleSubmit })
}
