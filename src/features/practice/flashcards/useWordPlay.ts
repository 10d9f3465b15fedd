import type { DictionaryWord } from '@/api/dictionaryWord'
import { usePage } from '@/phone/pages'
import { toast } from '@/phone/screen'
import { useSounds } from '@/shared/study/sounds'
import { nextStep, RESTING, type PlayEvent, type PlayStep } from './playOrder'
import { audibleAccent, getWordAudioUrl, type Accent } from './records'
import type { FlashcardSettings } from './stored'

interface WordPlayOptions {
  word: () => DictionaryWord | undefined
  preferred: () => Accent
  circumstances: () => FlashcardSettings & { settingsOpen: boolean }
  goNext: () => unknown
}

/** Says the word on top, and turns the card when its time has come. */
export function useWordPlay({ word, preferred, circumstances, goNext }: WordPlayOptions) {
  const page = usePage()
  const voice = useSounds({ whenHidden: 'play' })
  /** A sound or pause that belongs to an earlier step has no say any more. */
  let step: PlayStep = RESTING

  function handle(event: PlayEvent) {
    const next = nextStep(step, event, circumstances())
    if (next === step) return
    step = next
    if (next.name === 'sounding') void playAudioOnce(next)
    if (next.name === 'moving') scheduleAutoNext(next)
  }

  async function playAudioOnce(mine: PlayStep & { name: 'sounding' }) {
    const end = await voice.play(getWordAudioUrl(word(), mine.accent), { name: mine.accent })
    if (step !== mine) return
    if (end === 'failed') toast('播放失败')
    handle({ type: end === 'ended' ? 'played' : 'failed' })
  }

  function scheduleAutoNext(mine: PlayStep & { name: 'moving' }) {
    page.after(mine.delay, () => {
      if (step !== mine) return
      step = RESTING
      void goNext()
    })
  }

  function stopAudio() {
    step = RESTING
    voice.stop()
  }

  return {
    voice,
    stopAudio,
    /** In the learner's accent, if the word has it. */
    playPreferredAudio() {
      stopAudio()
      if (word()) handle({ type: 'asked', accent: audibleAccent(word(), preferred()) })
    },
    playAudio(accent: Accent) {
      if (getWordAudioUrl(word(), accent)) handle({ type: 'asked', accent })
      else toast('暂无音频')
    },
    scored: () => handle({ type: 'scored' }),
    /** Takes back an automatic move. */
    interrupt: () => handle({ type: 'interrupted' }),
  }
}
