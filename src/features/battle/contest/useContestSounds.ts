import { getOssImageUrl } from '@/http/hosts'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { clips, useSounds } from '@/shared/study/sounds'
import type { ContestSounds } from './contest'
import { wordAudioOf } from './rules'

const START_SOUND = getOssImageUrl('images/home/pk-start.mp3')
const BACKGROUND_AUDIO_URL = getOssImageUrl('images/home/pk-last.mp3')

/** Word and effects cut each other short; the music of the last question plays beneath them. */
export function useContestSounds(): ContestSounds {
  const voice = useSounds()
  const music = useSounds()
  return {
    start: () => voice.play(START_SOUND),
    word(question) {
      const address = wordAudioOf(question, pronunciationMode.value)
      if (address) void voice.play(address)
    },
    right: () => voice.play(clips.right),
    wrong: () => voice.play(clips.wrong),
    music: () => music.play(BACKGROUND_AUDIO_URL, { loop: true }),
    stopMusic: music.stop,
    stopAll: () => [voice, music].forEach((sounds) => sounds.stop()),
  }
}
