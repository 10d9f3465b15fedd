import { getOssImageUrl } from '@/http/hosts'
import { pronunciationMode } from '@/shared/study/pronunciationMode'
import { clips, useSounds } from '@/shared/study/sounds'
import type { ContestSounds } from './contest'
import { wordAudioOf } from './rules'

const START_SOUND = getOssImageUrl('images/home/pk-start.mp3')
const BACKGROUND_AUDIO_URL = getOssImageUrl('images/home/pk-last.mp3')

/** Plays the contest's sounds. A word or an effect stops the previous one, but not the music of the last question. */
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
