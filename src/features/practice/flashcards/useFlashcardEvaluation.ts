import { watch } from 'vue'
import type { DictionaryWord } from '@/api/dictionaryWord'
import { toast } from '@/phone/screen'
import { clips, useSounds } from '@/shared/study/sounds'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { getWordEn } from './records'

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
  const sounds = useSounds({ whenHidden: 'play' })

  const reading = useReadAloud({
    item: word,
    text: getWordEn,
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

  async function play(address: string, as: 'model' | 'own', missing: string, failed: string) {
    if (!address) return toast(missing)
    if ((await sounds.play(address, { name: as })) === 'failed') toast(failed)
  }

  const voice = () => (['own', 'model'] as const).find((name) => name === sounds.playing)

  // The clip of a score may ring on; a voice would speak over the next word.
  watch([word, enabled], () => voice() && sounds.stop())

  return {
    reading,
    playing: voice,
    playDemoAudio: (src: string) => play(src, 'model', '暂无示范音频', '播放失败'),
    playLatestRecording: () => play(reading.latestRecordingPath, 'own', '请先跟读', '播放录音失败'),
  }
}
