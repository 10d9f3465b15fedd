import { computed, reactive, shallowRef } from 'vue'
import type { TextSentence } from '@/api/sentence'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSounds, type ClipOptions } from '@/shared/study/sounds'
import { analysisTime, onSecondHost, toFullAudioUrl } from './recording'

const PLAYBACK_SPEEDS = [0.75, 1, 1.25]
/** Seconds before a sentence's end at which it stops, lest the next one be heard. */
const STOP_EARLY = 0.5
const LONGEST_PLAYBACK = 30_000
const PAUSE_AFTER_SENTENCE = 250

interface Source {
  unitId: unknown
  audioSrc: () => string
  sentence: () => Pick<TextSentence, 'startTime' | 'endTime'> | undefined
}

/** The voice of the builder: the current sentence out of the level's recording, at the speed that the child chose. */
export function useSentenceAudio({ unitId, audioSrc, sentence }: Source) {
  const page = usePage()
  const speech = useSounds()
  const currentSpeedIndex = shallowRef(1)
  const currentSpeed = computed(() => PLAYBACK_SPEEDS[currentSpeedIndex.value]!)
  /** The sentence with the pause after it, while the play control shows it. A chain that was stopped must not end a later one. */
  const chain = shallowRef<symbol>()

  async function playOneAudioUntilEnd(url: string, stretch: ClipOptions) {
    const limit = page.after(LONGEST_PLAYBACK, speech.stop)
    const end = await speech.play(url, { ...stretch, rate: currentSpeed.value })
    clearTimeout(limit)
    return end
  }

  /** The sentence by itself: the play control stays idle. */
  async function playSentence() {
    const { startTime, endTime } = sentence() ?? {}
    const url = toFullAudioUrl(audioSrc())
    const stretch = { from: analysisTime(startTime, unitId), until: (analysisTime(endTime, unitId) ?? Infinity) - STOP_EARLY }
    const second = (await playOneAudioUntilEnd(url, stretch)) === 'failed' && onSecondHost(url)
    if (second) await playOneAudioUntilEnd(second, stretch)
  }

  async function playSentenceAndWordsAuto() {
    if (chain.value || !sentence()) return
    const mine = (chain.value = Symbol('chain'))
    await playSentence()
    await page.pause(PAUSE_AFTER_SENTENCE)
    if (chain.value === mine) chain.value = undefined
  }

  function stopAutoPlayback() {
    chain.value = undefined
    speech.stop()
  }

  function cyclePlaybackRate() {
    if (chain.value) return toast('播放中...')
    currentSpeedIndex.value = (currentSpeedIndex.value + 1) % PLAYBACK_SPEEDS.length
    if (speech.playing) speech.setRate(currentSpeed.value)
    else toast('请先播放音频')
  }

  page.onHide(stopAutoPlayback)

  return reactive({
    isPlaying: computed(() => !!chain.value),
    currentSpeedDisplay: computed(() => `${currentSpeed.value}x`),
    playSentence,
    playSentenceAndWordsAuto,
    stopAutoPlayback,
    cyclePlaybackRate,
    /** From the beginning, whatever sounds now. */
    replay() {
      stopAutoPlayback()
      void playSentenceAndWordsAuto()
    },
  })
}

export type SentenceAudio = ReturnType<typeof useSentenceAudio>
