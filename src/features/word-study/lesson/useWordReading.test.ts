/*
 * Checks what a series of reading scores shows and which step it opens, using the real lesson
 * logic but a mocked recorder. The test takes the `onScore` callback that `useWordReading` hands
 * to the recorder, calls it directly, and then moves fake time forward.
 */
import { expect, test, vi } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { onShownPage } from '@/phone/testing'
import { useReadAloud, type ReadAloudOptions } from '@/shared/speech/useReadAloud'
import { useLesson, type WordAttempt } from './useLesson'
import type { WordAudio } from './useWordAudio'
import { useWordReading } from './useWordReading'

vi.mock('@/shared/speech/useReadAloud')

// The child reads a word aloud in step 1. When the scores arrive, the step `opened` is on the screen.
test.each([
  { opened: 1, scores: [89, 90], shown: undefined, then: 2 },
  { opened: 1, scores: [89, 40], shown: 'wrong', then: 1 },
  { opened: 1, scores: [89, 40, 0], shown: 'wrong', then: 2 },
  { opened: 3, scores: [90], shown: undefined, then: 3 },
  { opened: 3, scores: [89, 40, 0], shown: undefined, then: 3 },
] as const)('in step $opened, the scores $scores show $shown and lead to step $then', async ({ opened, scores, shown, then }) => {
  vi.useFakeTimers()
  // `useWordReading` passes `cancelRecording` to `watch`, so the mock has to return one.
  vi.mocked(useReadAloud).mockReturnValue({ cancelRecording() {} } as ReturnType<typeof useReadAloud>)
  const { lesson, tryAgainResult } = onShownPage(() => {
    const lesson = useLesson(1, () => {})
    return { lesson, ...useWordReading(lesson, { playResult() {} } as unknown as WordAudio) }
  })
  const { onScore } = vi.mocked(useReadAloud).mock.lastCall![0] as ReadAloudOptions<WordAttempt>
  lesson.initWordList([{ name: 'banana', wordSplit: 'ba/na/na' } as WordPronunciation])
  // The word has chunks and begins with step 1, so this changes nothing unless `opened` is 3.
  await lesson.changeStep(opened)
  // The scores are not awaited, so no fake time passes between them. With 89 and 90, the first
  // shows 'wrong' and the second hides it again.
  for (const score of scores) onScore(score, lesson.turn.value!.attempt)
  await vi.advanceTimersByTimeAsync(0)
  expect(tryAgainResult.value).toBe(shown)
  // One second covers the 500 ms after a good score, the 800 ms after a third bad one, and the
  // 1000 ms for which 'wrong' is shown.
  await vi.advanceTimersByTimeAsync(1000)
  expect([lesson.turn.value?.step, tryAgainResult.value]).toEqual([then, undefined])
})
