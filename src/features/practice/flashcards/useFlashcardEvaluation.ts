import { watch } from 'vue'
import type { DictionaryWord } from '@/api/dictionaryWord'
import { toast } from '@/phone/screen'
import { clips, useSounds } from '@/shared/study/sounds'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import { getWordEn } from './records'

/** From this score on, the sound for a right answer is played. */
const MIN_GOOD_SCORE = 90

interface EvaluationOptions {
  word: () => DictionaryWord | undefined
  enabled: () => boolean
  /** Called before the recording starts. */
  onRecord: () => void
  onEvaluated: () => void
}

/** Scores how the child reads the word aloud. Also plays the model recording and the child's own one. */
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
      void sounds.play(score >= MIN_GOOD_SCORE ? clips.right : clips.wrong)
      onEvaluated()
    },
  })

  async function play(address: string, name: 'model' | 'own', missingText: string, failedText: string) {
    if (!address) return toast(missingText)
    if ((await sounds.play(address, { name })) === 'failed') toast(failedText)
  }

  const playing = () => (['own', 'model'] as const).find((name) => name === sounds.playing)

  // When the card changes, stop the recording that is being played. The short sound after a score plays on.
  watch([word, enabled], () => playing() && sounds.stop())

  return {
    reading,
    playing,
    playDemoAudio: (src: string) => play(src, 'model', '暂无示范音频', '播放失败'),
    playLatestRecording: () => play(reading.latestRecordingPath, 'own', '请先跟读', '播放录音失败'),
  }
}
