import { usePage } from '@/phone/pages'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import type { Lesson } from './useLesson'
import { useMoment } from './useMoment'
import type { WordAudio } from './useWordAudio'

/** A score that leads on at once. */
const GOOD = 90
const ENOUGH_ATTEMPTS = 3

/** The child reads the word aloud: a good score leads on to its meaning, and so does the third attempt. */
export function useWordReading({ turn, changeStep }: Lesson, audio: WordAudio) {
  const verdict = useMoment(usePage())

  const reading = useReadAloud({
    item: () => turn.value?.visit,
    text: ({ word }) => word.name,
    onRecord: audio.stop,
    onScore(score) {
      const present = turn.value
      if (!present) return
      present.recordingCount++
      void audio.playResult(score >= GOOD)
      if (score >= GOOD) present.after(500, () => changeStep(2))
      else {
        verdict.show(false)
        if (present.recordingCount >= ENOUGH_ATTEMPTS) present.after(800, () => changeStep(2, { quiet: true }))
      }
    },
  })
  return { reading, verdict: verdict.result }
}

export type WordReading = ReturnType<typeof useWordReading>['reading']
