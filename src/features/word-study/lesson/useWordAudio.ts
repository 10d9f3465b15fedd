import { computed, watch, type ShallowRef } from 'vue'
import { toast } from '@/phone/screen'
import { clips, useSounds } from '@/shared/study/sounds'
import type { Turn } from './useLesson'

/** The lesson goes on when a clip takes longer. */
const LONGEST_WAIT = 1500

/** Everything that is heard in the lesson, one clip at a time. Each step begins with its word. */
export function useWordAudio(turn: ShallowRef<Turn | undefined>) {
  const sounds = useSounds()
  const said = () => turn.value?.visit.said
  const play = (address: string, as = '') => sounds.play(address, { cap: LONGEST_WAIT, as })

  async function playDemoAudio() {
    const audio = said()?.audio
    return audio ? play(audio, 'model') : 'ended'
  }

  async function clickWord(chunk: number) {
    const audio = said()?.chunkAudios[chunk]
    return audio ? play(audio, `chunk ${chunk}`) : playDemoAudio()
  }

  /** The word, then its chunks one by one; a word without them is said twice. */
  async function playWordAndSplitAudios() {
    sounds.stop()
    const word = said()
    if (!word?.isSpoken) return
    if ((await playDemoAudio()) === 'stopped') return
    if (!word.chunks.length || !word.chunkAudios.length) return playDemoAudio()
    for (const [chunk, audio] of word.chunkAudios.entries()) {
      if (audio && (await clickWord(chunk)) === 'stopped') return
    }
  }

  async function playLatestRecording(recording: string) {
    if (!recording) toast('请先跟读')
    else if ((await sounds.play(recording, { as: 'own' })) === 'failed') toast('播放录音失败')
  }

  watch(turn, (present) => {
    if (present?.step === 1) void playWordAndSplitAudios()
    else if (present && !present.quiet) void playDemoAudio()
    else if (!present) sounds.stop()
  })

  return {
    /** The chunk that is heard now, -1 when none is. */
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
