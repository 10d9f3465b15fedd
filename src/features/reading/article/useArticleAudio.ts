import { computed, reactive, shallowRef, type Ref } from 'vue'
import type { AiSentence } from '@/api/aiReading'
import { getAiImageUrl, getStaticFileUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { useSounds, type ClipOptions } from '@/shared/study/sounds'
import { stretchOf } from '../recording'
import type { Article } from '../useArticle'
import { sentenceStartingAt } from './text'

const PLAYBACK_SPEEDS = [0.5, 0.75, 1, 1.25]

/** The article's recording, whole or a sentence of it. `onReach` hears of each sentence that the whole text comes to. */
export function useArticleAudio(article: Ref<Article>, onReach: (sentenceId: number) => void) {
  const sounds = useSounds()
  const currentSpeedIndex = shallowRef(2)
  const speed = computed(() => PLAYBACK_SPEEDS[currentSpeedIndex.value]!)
  /** The whole text is playing. */
  const isPlaying = shallowRef(false)
  const currentPlayingSentenceId = shallowRef<number>()

  function stop() {
    sounds.stop()
    isPlaying.value = false
    currentPlayingSentenceId.value = undefined
  }

  async function play(address: string, options: ClipOptions) {
    if ((await sounds.play(address, { ...options, rate: speed.value })) === 'ended') stop()
  }

  function follow(seconds: number) {
    const reached = sentenceStartingAt(article.value.paragraphs ?? [], seconds * 1000)
    if (!reached || reached.id === currentPlayingSentenceId.value) return
    currentPlayingSentenceId.value = reached.id
    onReach(reached.id)
  }

  /** Starts the whole text from its beginning, or stops it. */
  function togglePlayImage() {
    const wasPlaying = isPlaying.value
    stop()
    if (wasPlaying || !article.value.englishAudio) return
    isPlaying.value = true
    void play(getStaticFileUrl(article.value.englishAudio), { onTime: follow })
  }

  function playItemAudio(sentence: AiSentence) {
    stop()
    if (!article.value.englishAudio) return
    currentPlayingSentenceId.value = sentence.id
    void play(getAiImageUrl(article.value.englishAudio), stretchOf(sentence, { early: 0.3 }))
  }

  function nextSpeed() {
    currentSpeedIndex.value = (currentSpeedIndex.value + 1) % PLAYBACK_SPEEDS.length
    sounds.setRate(speed.value)
  }

  usePage().onHide(stop)

  return reactive({ speed, isPlaying, currentPlayingSentenceId, togglePlayImage, playItemAudio, nextSpeed })
}
