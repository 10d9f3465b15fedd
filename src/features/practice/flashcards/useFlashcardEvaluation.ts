import { watch } from 'vue'
import type { DictionaryWord } from '@/api/dictionaryWord'
import { getOssImageUrl } from '@/http/hosts'
import { toast } from '@/phone/screen'
import { clips, useSounds } from '@/shared/sounds'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { getWordEn } from './records'

const home = (file: string) => getOssImageUrl(`/images/home/${file}`)

export const ICON_DEMO = home('7dbc1b2cf15d4757afd18476d0c31175.png')
export const ICON_DEMO_PLAYING = home('260b17ff950c47ab9f366401fdc754ce.gif')
export const ICON_READ = home('13ed0d8014094ed990a498941b16ecc1.png')
export const ICON_MY_VOICE = home('0fa1cf35ca464ba7a5df649093d550f5.png')
export const ICON_READING_GIF = home('c8bf4411ee8341b1893ebf428e1b396a.gif')

/** From this score on a reading sounds right. */
const GOOD = 90

interface EvaluationOptions {
  word: () => DictionaryWord | undefined
  enabled: () => boolean
  /** The microphone is about to listen. */
  onRecord: () => void
  onEvaluated: () => void
}

/** Reading a card aloud for a score, beside the model and the child's own recording. */
export function useFlashcardEvaluation({ word, enabled, onRecord, onEvaluated }: EvaluationOptions) {
  const sounds = useSounds({ hidden: 'play' })

  const reading = useReadAloud({
    item: word,
    text: getWordEn,
    patient: false,
    enabled,
    onRecord() {
      sounds.stop()
      onRecord()
    },
    onScore(score) {
      void sounds.play(score >= GOOD ? clips.right : clips.wrong)
      onEvaluated()
    },
  })

  async function play(address: string, as: 'demo' | 'recording', missing: string, failed: string) {
    if (!address) return toast(missing)
    if ((await sounds.play(address, { as })) === 'failed') toast(failed)
  }

  // The clip of a score may ring on; a voice would speak over the next word.
  watch([word, enabled], () => ['demo', 'recording'].includes(sounds.playing) && sounds.stop())

  return {
    reading,
    isPlayingDemo: () => sounds.playing === 'demo',
    isPlayingRecording: () => sounds.playing === 'recording',
    playDemoAudio: (src: string) => play(src, 'demo', '暂无示范音频', '播放失败'),
    playLatestRecording: () => play(reading.latestRecordingPath, 'recording', '请先跟读', '播放录音失败'),
  }
}

export type FlashcardEvaluation = ReturnType<typeof useFlashcardEvaluation>
