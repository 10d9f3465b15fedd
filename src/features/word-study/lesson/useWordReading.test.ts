import { expect, test, vi } from 'vitest'
import type { WordPronunciation } from '@/api/wordGroupRecord'
import { onShownPage } from '@/phone/testing'
import { useReadAloud, type ReadAloudOptions } from '@/shared/speech/useReadAloud'
import { useLesson, type Visit } from './useLesson'
import type { WordAudio } from './useWordAudio'
import { useWordReading } from './useWordReading'

vi.mock('@/shared/speech/useReadAloud')

/** The child reads a word and taps the tab of a step; then the scores arrive. */
test.each([
  { tapped: 1, scores: [90], then: 2 },
  { tapped: 1, scores: [89, 40], then: 1 },
  { tapped: 1, scores: [89, 40, 0], then: 2 },
  { tapped: 3, scores: [90], then: 3 },
  { tapped: 3, scores: [89, 40, 0], then: 3 },
] as const)('scores of $scores in step $tapped lead to step $then', async ({ tapped, scores, then }) => {
  vi.useFakeTimers()
  vi.mocked(useReadAloud).mockReturnValue({ breakOff() {} } as ReturnType<typeof useReadAloud>)
  const { lesson } = onShownPage(() => {
    const lesson = useLesson(1, () => {})
    useWordReading(lesson, { playResult() {} } as unknown as WordAudio)
    return { lesson }
  })
  const { onScore } = vi.mocked(useReadAloud).mock.lastCall![0] as ReadAloudOptions<Visit>
  lesson.initWordList([{ name: 'banana', wordSplit: 'ba/na/na' } as WordPronunciation])
  await lesson.changeStep(tapped)
  for (const score of scores) onScore(score, lesson.turn.value!.visit)
  await vi.advanceTimersByTimeAsync(1000)
  expect(lesson.turn.value?.step).toBe(then)
})
