import { watch } from 'vue'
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
  const page = usePage()
  const verdict = useMoment(page)

  const reading = useReadAloud({
    item: () => turn.value?.visit,
    text: ({ word }) => word.name,
    asksForMicrophone: true,
    waitsForService: true,
    onRecord: audio.stop,
    async onScore(score, visit) {
      await page.interruption
      const present = turn.value
      // In a later step the child is busy with the meaning or the letters.
      if (present?.visit !== visit || present.step !== 1) return
      const isGood = score >= GOOD
      const isLast = ++present.recordingCount >= ENOUGH_ATTEMPTS
      void audio.playResult(isGood)
      // Nobody is asked to try again while the lesson moves on.
      verdict.result.value = undefined
      if (isGood) present.after(500, () => changeStep(2))
      else if (isLast) present.after(800, () => changeStep(2, { quiet: true }))
      else verdict.show(false)
    },
  })
  // Only the reading itself can stop a recording.
  watch(turn, reading.breakOff)
  return { reading, verdict: verdict.result }
}

export type WordReading = ReturnType<typeof useWordReading>['reading']
