import { shallowReactive } from 'vue'
import type { DictationConfig } from '@/api/dictation'
import { getStaticFileUrl } from '@/http/hosts'
import { usePage } from '@/phone/pages'
import { useSounds } from '@/shared/study/sounds'
import { BOTH_LANGUAGES, CHINESE } from './settings'

/** Seconds that a child has for typing a word. */
const AUTO_NEXT_THRESHOLD = 60

interface PlaybackOptions {
  online: boolean
  /** Read at each step, so that a change holds from the next one on. */
  config: DictationConfig
  /** Paths of the current word's recordings; empty where it has none. */
  recordings: () => { english: string; chinese: string }
  onTimeUp: () => void
}

/**
 * Reads the current word as often as the settings say. On paper a wait counts down after each play; online one
 * clock counts up from the end of the first play, and the repetitions come beside it. Who writes on paper has only
 * the sound: without it the reading stops.
 */
export function usePlayback({ online, config, recordings, onTimeUp }: PlaybackOptions) {
  const page = usePage()
  const sounds = useSounds({ whenHidden: 'play' })
  const playback = shallowReactive({ isPlaying: false, isSilent: false, countdown: 0, sounds, start, speak, stop })

  let currentPlayCount = 0
  /** The play whose end is waited for; one that was replaced ends unheard. */
  let awaited: symbol | undefined
  let countdownTimer: ReturnType<typeof page.every>
  let playTimer: ReturnType<typeof page.after>

  const playRecording = async (path: string) => (path ? sounds.play(`${getStaticFileUrl(path)}?t=${Date.now()}`) : 'failed')

  /** Plays `first`; `second` follows it if `both` are wanted, and else stands in for it. */
  async function play(first: string, second = '', both = false) {
    const mine = (awaited = Symbol())
    const ends = [await playRecording(first)]
    if (awaited === mine && (both || ends[0] === 'failed')) ends.push(await playRecording(second))
    if (awaited !== mine) return
    awaited = undefined
    playback.isSilent = ends.every((end) => end === 'failed')
    if (playback.isSilent && !online) return void (playback.isPlaying = false)
    currentPlayCount++
    if (online) runClock()
    else runWait()
  }

  function playWord() {
    if (!online) playback.countdown = config.playInterval
    const { english, chinese } = recordings()
    if (config.playMode === CHINESE) void play(chinese, english)
    else void play(english, chinese, config.playMode === BOTH_LANGUAGES)
  }

  const isRepeated = () => currentPlayCount < config.playTimes

  function eachSecond(tick: () => void) {
    clearInterval(countdownTimer)
    countdownTimer = page.every(1000, tick)
  }

  function runWait() {
    playback.countdown = config.playInterval
    eachSecond(() => {
      // Under an open form the word is still repeated, but its last wait stands.
      if (page.interruption && !isRepeated()) return
      if (--playback.countdown > 0) return
      clearInterval(countdownTimer)
      if (isRepeated()) return playWord()
      playback.isPlaying = false
      onTimeUp()
    })
  }

  function runClock() {
    if (currentPlayCount === 1) playback.countdown = 1
    eachSecond(() => {
      // Nobody can type the word there.
      if (page.interruption || ++playback.countdown < AUTO_NEXT_THRESHOLD) return
      clearInterval(countdownTimer)
      onTimeUp()
    })
    if (isRepeated()) playTimer = page.after(config.playInterval * 1000, () => isRepeated() && playWord())
  }

  function start() {
    stop()
    currentPlayCount = 0
    playback.isPlaying = true
    playback.isSilent = false
    playback.countdown = 0
    playWord()
  }

  /** The English reading once more. Where it cuts a play short, it counts as that play; a reading that silence has stopped goes on. */
  async function speak() {
    if (playback.isSilent && !playback.isPlaying) return start()
    const { english, chinese } = recordings()
    if (!english) return
    playback.isSilent = false
    if (awaited) return play(english, chinese)
    const end = await playRecording(english)
    if (end !== 'stopped') playback.isSilent = end === 'failed'
  }

  function stop() {
    awaited = undefined
    clearInterval(countdownTimer)
    clearTimeout(playTimer)
    sounds.stop()
  }

  return playback
}
