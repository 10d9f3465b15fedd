import { shallowReactive } from 'vue'
import type { DictationConfig } from '@/api/dictation'
import { getStaticFileUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { useSounds } from '@/shared/study/sounds'
import { BOTH_LANGUAGES, CHINESE } from './settings'

/** The time to type a word, in seconds. */
const AUTO_NEXT_THRESHOLD = 60

interface PlaybackOptions {
  online: boolean
  /** May change during the dictation. A change takes effect with the next recording or pause. */
  config: DictationConfig
  /** Returns the paths of the current word's recordings. A path is empty if there is no such recording. */
  recordings: () => { english: string; chinese: string }
  onTimeUp: () => void
}

/**
 * Plays the current word as often as the settings say, and calls `onTimeUp` when the word's time is up.
 *
 * - On paper, a pause follows each play, and `countdown` counts its seconds down. If no recording can be played, the dictation stops: the
 *   child would not know what to write.
 * - Online, `countdown` counts up, from the end of the first play. It doesn't stop while the word is repeated.
 */
export function usePlayback({ online, config, recordings, onTimeUp }: PlaybackOptions) {
  const page = usePage()
  const sounds = useSounds({ whenHidden: 'play' })
  const playback = shallowReactive({ isPlaying: false, isSilent: false, countdown: 0, sounds, start, speak, stop })

  let currentPlayCount = 0
  /** Identifies the current play. The end of an earlier play, which was cut short, is ignored. */
  let currentPlay: symbol | undefined
  let countdownTimer: ReturnType<typeof page.every>
  let playTimer: ReturnType<typeof page.after>

  const playRecording = async (path: string) => (path ? sounds.play(`${getStaticFileUrl(path)}?t=${Date.now()}`) : 'failed')

  /** Plays the recording `first`. Then plays `second` if `both` is true, or if `first` has failed. */
  async function play(first: string, second = '', both = false) {
    const thisPlay = (currentPlay = Symbol())
    const ends = [await playRecording(first)]
    if (currentPlay === thisPlay && (both || ends[0] === 'failed')) ends.push(await playRecording(second))
    if (currentPlay !== thisPlay) return
    currentPlay = undefined
    playback.isSilent = ends.every((end) => end === 'failed')
    if (playback.isSilent && !online) return void (playback.isPlaying = false)
    currentPlayCount++
    if (online) startClock()
    else startPause()
  }

  function playWord() {
    if (!online) playback.countdown = config.playInterval
    const { english, chinese } = recordings()
    if (config.playMode === CHINESE) void play(chinese, english)
    else void play(english, chinese, config.playMode === BOTH_LANGUAGES)
  }

  const mustRepeat = () => currentPlayCount < config.playTimes

  function everySecond(tick: () => void) {
    clearInterval(countdownTimer)
    countdownTimer = page.every(1000, tick)
  }

  function startPause() {
    playback.countdown = config.playInterval
    everySecond(() => {
      // While the user fills in a form over the page, the word is still repeated, but the next word doesn't follow.
      if (page.interruption && !mustRepeat()) return
      if (--playback.countdown > 0) return
      clearInterval(countdownTimer)
      if (mustRepeat()) return playWord()
      playback.isPlaying = false
      onTimeUp()
    })
  }

  function startClock() {
    if (currentPlayCount === 1) playback.countdown = 1
    everySecond(() => {
      // The clock stops while a form covers the page: the child can't type the word then.
      if (page.interruption || ++playback.countdown < AUTO_NEXT_THRESHOLD) return
      clearInterval(countdownTimer)
      onTimeUp()
    })
    if (mustRepeat()) playTimer = page.after(config.playInterval * 1000, () => mustRepeat() && playWord())
  }

  function start() {
    stop()
    currentPlayCount = 0
    playback.isPlaying = true
    playback.isSilent = false
    playback.countdown = 0
    playWord()
  }

  /**
   * Plays the word in English when the child taps the speaker button. If the word is already playing, it starts anew, and this counts as
   * one play, not two. If a dictation on paper has stopped because the word could not be played, the dictation goes on with this word.
   */
  async function speak() {
    if (playback.isSilent && !playback.isPlaying) return start()
    const { english, chinese } = recordings()
    if (!english) return
    playback.isSilent = false
    if (currentPlay) return play(english, chinese)
    const end = await playRecording(english)
    if (end !== 'stopped') playback.isSilent = end === 'failed'
  }

  function stop() {
    currentPlay = undefined
    clearInterval(countdownTimer)
    clearTimeout(playTimer)
    sounds.stop()
  }

  return playback
}
