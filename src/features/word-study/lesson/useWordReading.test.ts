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
  { opened: 1, scores: [90], then: 2 },
  { opened: 1, scores: [89, 40], then: 1 },
  { opened: 1, scores: [89, 40, 0], then: 2 },
  { opened: 3, scores: [90], then: 3 },
  { opened: 3, scores: [89, 40, 0], then: 3 },
] as const)('in step $opened, the scores $scores lead to step $then', async ({ opened, scores, then }) => {
  vi.useFakeTimers()
  vi.mocked(useReadAloud).mockReturnValue({ cancelRecording() {} } as ReturnType<typeof useReadAloud>)
  const { lesson } = onShownPage(() => {
    const lesson = useLesson(1, () => {})
    useWordReading(lesson, { playResult() {} } as unknown as WordAudio)
    return { lesson }
  })
  const { onScore } = vi.mocked(useReadAloud).mock.lastCall![0] as ReadAloudOptions<WordAttempt>
  lesson.initWordList([{ name: 'banana', wordSplit: 'ba/na/na' } as WordPronunciation])
  await lesson.changeStep(opened)
  for (const score of scores) onScore(score, lesson.turn.value!.attempt)
  await vi.advanceTimersByTimeAsync(1000)
  expect(lesson.turn.value?.step).toBe(then)
})
