import { computed, watch, type ShallowRef } from 'vue'
import { toast } from '@/phone/screen'
import { clips, useSounds } from '@/shared/study/sounds'
import type { Turn } from './useLesson'

/** After this time, the next clip is played even if the last one has not ended. */
const MAX_CLIP_WAIT = 1500

/** Plays the sounds of a lesson, one at a time. Each step begins with the word. */
export function useWordAudio(turn: ShallowRef<Turn | undefined>) {
  const sounds = useSounds()
  const pronunciation = () => turn.value?.attempt.pronunciation
  const play = (address: string, name = '') => sounds.play(address, { maxWait: MAX_CLIP_WAIT, name })

  async function playDemoAudio() {
    const audio = pronunciation()?.audio
    return audio ? play(audio, 'model') : 'ended'
  }

  async function clickWord(chunkIndex: number) {
    const audio = pronunciation()?.chunkAudios[chunkIndex]
    return audio ? play(audio, `chunk ${chunkIndex}`) : playDemoAudio()
  }

  /** Plays the word, then its chunks one by one. Without chunks, plays the word twice. */
  async function playWordAndSplitAudios() {
    sounds.stop()
    const word = pronunciation()
    if (!word?.isSpoken) return
    if ((await playDemoAudio()) === 'stopped') return
    if (!word.chunks.length || !word.chunkAudios.length) return playDemoAudio()
    for (const [index, audio] of word.chunkAudios.entries()) {
      if (audio && (await clickWord(index)) === 'stopped') return
    }
  }

  async function playLatestRecording(recording: string) {
    if (!recording) toast('请先跟读')
    else if ((await sounds.play(recording, { name: 'own' })) === 'failed') toast('播放录音失败')
  }

  watch(turn, (current) => {
    if (current?.step === 1) void playWordAndSplitAudios()
    else if (current && !current.quiet) void playDemoAudio()
    else if (!current) sounds.stop()
  })

  return {
    /** The index of the chunk that is being played, or -1. */
    currentSplitAudioIndex: computed(() => Number(/^chunk (\d+)$/.exec(sounds.playing)?.[1] ?? -1)),
    playing: computed(() => sounds.playing),
    playDemoAudio,
    clickWord,
    playExample: (address: string) => play(address, 'example'),
    playLatestRecording,
    playResult: (right: boolean) => play(right ? clips.right : clips.wrong),
    stop: () => sounds.stop(),
  }
}

export type WordAudio = ReturnType<typeof useWordAudio>
