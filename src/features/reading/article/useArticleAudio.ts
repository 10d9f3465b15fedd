/*
 * Controls the sound of an article: one recording serves both for the whole text and for single
 * sentences. Each start first calls stop(), which clears the shared state, and then sets its own
 * part of it before play() begins. During the whole article, the reported time is turned into the
 * current sentence. Hiding the page stops everything.
 */
import { computed, reactive, shallowRef, type Ref } from 'vue'
import type { AiSentence } from '@/api/aiReading'
import { getAiImageUrl, getStaticFileUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { useSounds, type ClipOptions } from '@/shared/study/sounds'
import { sentenceRangeOf } from '../recording'
import type { Article } from '../useArticle'
import { sentenceStartingAt } from './text'

const PLAYBACK_SPEEDS = [0.5, 0.75, 1, 1.25]

/** Plays the article's recording, or one sentence of it. While the whole article plays, `onSentence` is called when a sentence begins. */
export function useArticleAudio(article: Ref<Article>, onSentence: (sentenceId: number) => void) {
  const sounds = useSounds()
  // Index 2 is the normal speed, 1.
  const currentSpeedIndex = shallowRef(2)
  const speed = computed(() => PLAYBACK_SPEEDS[currentSpeedIndex.value]!)
  /** Whether the whole article is playing, and not just one sentence. */
  const isPlaying = shallowRef(false)
  const currentPlayingSentenceId = shallowRef<number>()

  function stop() {
    sounds.stop()
    isPlaying.value = false
    currentPlayingSentenceId.value = undefined
  }

  async function play(address: string, options: ClipOptions) {
    // Other outcomes leave the state alone, since it may by then belong to a newer clip.
    if ((await sounds.play(address, { ...options, rate: speed.value })) === 'ended') stop()
  }

  function highlightSentence(seconds: number) {
    const sentence = sentenceStartingAt(article.value.paragraphs ?? [], seconds * 1000)
    // Between two starts nothing is found, and the last highlight stays. The comparison of ids
    // keeps repeated time reports from calling `onSentence` again.
    if (!sentence || sentence.id === currentPlayingSentenceId.value) return
    currentPlayingSentenceId.value = sentence.id
    onSentence(sentence.id)
  }

  /** Plays the whole article from its beginning, or stops it. */
  function togglePlayImage() {
    // Must be read before stop(), which resets it.
    const wasPlaying = isPlaying.value
    stop()
    if (wasPlaying || !article.value.englishAudio) return
    isPlaying.value = true
    void play(getStaticFileUrl(article.value.englishAudio), { onTime: highlightSentence })
  }

  function playItemAudio(sentence: AiSentence) {
    stop()
    if (!article.value.englishAudio) return
    currentPlayingSentenceId.value = sentence.id
    void play(getAiImageUrl(article.value.englishAudio), sentenceRangeOf(sentence, { endEarly: 0.3 }))
  }

  function nextSpeed() {
    // After 1.25 the speeds begin again at 0.5.
    currentSpeedIndex.value = (currentSpeedIndex.value + 1) % PLAYBACK_SPEEDS.length
    // play() reads the speed only when it starts, so a later change has to be passed on here.
    sounds.setRate(speed.value)
  }

  usePage().onHide(stop)

  return reactive({ speed, isPlaying, currentPlayingSentenceId, togglePlayImage, playItemAudio, nextSpeed })
}
