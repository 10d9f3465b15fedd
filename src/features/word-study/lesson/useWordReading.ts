import { watch } from 'vue'
import { usePage } from '@/phone/pages'
import { useReadAloud } from '@/shared/speech/useReadAloud'
import type { Lesson } from './useLesson'
import { useBriefResult } from './useBriefResult'
import type { WordAudio } from './useWordAudio'

/** The lowest score that opens the next step at once. */
const MIN_GOOD_SCORE = 90
/** After so many readings, the next step opens whatever the score. */
const MAX_READINGS = 3

/** Scores the child's reading of the word, and opens the next step after a good reading or the third one. */
export function useWordReading({ turn, changeStep }: Lesson, audio: WordAudio) {
  const page = usePage()
  const tryAgain = useBriefResult(page)

  const reading = useReadAloud({
    item: () => turn.value?.attempt,
    text: ({ word }) => word.name,
    asksForMicrophone: true,
    waitsForService: true,
    onRecord: audio.stop,
    async onScore(score, attempt) {
      await page.interruption
      const current = turn.value
      // Ignore a late score if the child has gone on to another word or step.
      if (current?.attempt !== attempt || current.step !== 1) return
      const isGood = score >= MIN_GOOD_SCORE
      const isLast = ++current.recordingCount >= MAX_READINGS
      void audio.playResult(isGood)
      if (isGood) {
        // Hide the "try again" of the previous reading.
        tryAgain.result.value = undefined
        current.after(500, () => changeStep(2))
      } else {
        tryAgain.show(false)
        if (isLast) current.after(800, () => changeStep(2, { quiet: true }))
      }
    },
  })
  // Stop recording when the word or step changes.
  watch(turn, reading.cancelRecording)
  return { reading, tryAgainResult: tryAgain.result }
}

export type WordReading = ReturnType<typeof useWordReading>['reading']
