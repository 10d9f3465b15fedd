import { computed, reactive, shallowRef } from 'vue'
import type { TextSentence } from '@/api/sentence'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSounds, type ClipOptions } from '@/shared/study/sounds'
import { analysisTime, onSecondHost, toFullAudioUrl } from './recording'

const PLAYBACK_SPEEDS = [0.75, 1, 1.25]
/** Playback stops so many seconds before the end of a sentence. Otherwise the next one could be heard. */
const STOP_EARLY = 0.5
const MAX_PLAYBACK_TIME = 30_000
const PAUSE_AFTER_SENTENCE = 250

interface Source {
  unitId: unknown
  audioSrc: () => string
  sentence: () => Pick<TextSentence, 'startTime' | 'endTime'> | undefined
}

/** Plays the current sentence from the recording of the level, at the speed that the child has chosen. */
export function useSentenceAudio({ unitId, audioSrc, sentence }: Source) {
  const page = usePage()
  const speech = useSounds()
  const currentSpeedIndex = shallowRef(1)
  const currentSpeed = computed(() => PLAYBACK_SPEEDS[currentSpeedIndex.value]!)
  /**
   * Set while the play button shows that the sentence is playing. Each playback has its own symbol, so that the end of an earlier one
   * doesn't reset the button.
   */
  const playback = shallowRef<symbol>()

  async function playOneAudioUntilEnd(url: string, stretch: ClipOptions) {
    const limit = page.after(MAX_PLAYBACK_TIME, speech.stop)
    const end = await speech.play(url, { ...stretch, rate: currentSpeed.value })
    clearTimeout(limit)
    return end
  }

  /** Plays the sentence, without changing the play button. */
  async function playSentence() {
    const { startTime, endTime } = sentence() ?? {}
    const url = toFullAudioUrl(audioSrc())
    const stretch = { from: analysisTime(startTime, unitId), until: (analysisTime(endTime, unitId) ?? Infinity) - STOP_EARLY }
    const secondUrl = (await playOneAudioUntilEnd(url, stretch)) === 'failed' && onSecondHost(url)
    if (secondUrl) await playOneAudioUntilEnd(secondUrl, stretch)
  }

  async function playSentenceAndWordsAuto() {
    if (playback.value || !sentence()) return
    const id = (playback.value = Symbol('playback'))
    await playSentence()
    await page.pause(PAUSE_AFTER_SENTENCE)
    if (playback.value === id) playback.value = undefined
  }

  function stopAutoPlayback() {
    playback.value = undefined
    speech.stop()
  }

  function cyclePlaybackRate() {
    if (playback.value) return toast('播放中...')
    currentSpeedIndex.value = (currentSpeedIndex.value + 1) % PLAYBACK_SPEEDS.length
    if (speech.playing) speech.setRate(currentSpeed.value)
    else toast('请先播放音频')
  }

  page.onHide(stopAutoPlayback)

  return reactive({
    isPlaying: computed(() => !!playback.value),
    currentSpeedDisplay: computed(() => `${currentSpeed.value}x`),
    playSentence,
    playSentenceAndWordsAuto,
    stopAutoPlayback,
    cyclePlaybackRate,
    /** Plays the sentence from the beginning, also if it is being played. */
    replay() {
      stopAutoPlayback()
      void playSentenceAndWordsAuto()
    },
  })
}

export type SentenceAudio = ReturnType<typeof useSentenceAudio>
