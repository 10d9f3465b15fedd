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
      if (present?.visit !== visit) return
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
  return { reading, verdict: verdict.result }
}

export type WordReading = ReturnType<typeof useWordReading>['reading']
