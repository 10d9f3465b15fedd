import type { DictionaryWord } from '@/api/dictionaryWord'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSounds } from '@/shared/study/sounds'
import { IDLE, nextStep, type PlayEvent, type PlaySettings, type PlayStep } from './playOrder'
import { audibleAccent, getWordAudioUrl, type Accent } from './records'

interface WordPlayOptions {
  word: () => DictionaryWord | undefined
  preferredAccent: () => Accent
  settings: () => PlaySettings
  goNext: () => unknown
}

/** Plays the word of the current card. In the mode 'auto', it then calls `goNext`. */
export function useWordPlay({ word, preferredAccent, settings, goNext }: WordPlayOptions) {
  const page = usePage()
  const voice = useSounds({ whenHidden: 'play' })
  /** The current step. When a recording or a delay of an earlier step ends, nothing happens. */
  let step: PlayStep = IDLE

  function handle(event: PlayEvent) {
    const next = nextStep(step, event, settings())
    if (next === step) return
    step = next
    if (next.name === 'playing') void playAudioOnce(next)
    if (next.name === 'waiting') scheduleAutoNext(next)
  }

  async function playAudioOnce(playStep: PlayStep & { name: 'playing' }) {
    const end = await voice.play(getWordAudioUrl(word(), playStep.accent), { name: playStep.accent })
    if (step !== playStep) return
    if (end === 'failed') toast('播放失败')
    handle({ type: end === 'ended' ? 'ended' : 'failed' })
  }

  function scheduleAutoNext(waitStep: PlayStep & { name: 'waiting' }) {
    page.after(waitStep.delay, () => {
      if (step !== waitStep) return
      step = IDLE
      void goNext()
    })
  }

  function stopAudio() {
    step = IDLE
    voice.stop()
  }

  return {
    voice,
    stopAudio,
    /** Plays the word in the preferred accent or, if that recording is missing, in the other one. */
    playPreferredAudio() {
      stopAudio()
      if (word()) handle({ type: 'play', accent: audibleAccent(word(), preferredAccent()) })
    },
    playAudio(accent: Accent) {
      if (getWordAudioUrl(word(), accent)) handle({ type: 'play', accent })
      else toast('暂无音频')
    },
    handleScore: () => handle({ type: 'scored' }),
    /** Keeps the next card from following automatically. */
    interrupt: () => handle({ type: 'interrupted' }),
  }
}
