/*
 * Checks the times, the finished mark and the addresses of an entry in the list of papers.
 */
import { expect, test } from 'vitest'
import { analysisUrl, formatIntensiveTrainingTime, isFinished, reportUrl } from './entry'

const entry = { id: 1, homeworkStudentId: 2, title: '' }

// Each time is trimmed and cut to 5 characters, which removes the seconds only if the hour has two
// digits. A blank time counts as missing.
test.each([
  ['8:00', ' 09:30:00', '8:00-09:30'],
  [undefined, '10:00', '10:00'],
  [' ', undefined, '-'],
])('a lesson from %j to %j', (scheduleStartTime, scheduleEndTime, text) => {
  expect(formatIntensiveTrainingTime({ scheduleStartTime, scheduleEndTime })).toBe(text)
})

test('only the number 1 means finished', () => {
  expect([1, '1', 0, undefined].map((isFinish) => isFinished({ ...entry, isFinish: isFinish as number }))).toEqual([
    true,
    false,
    false,
    false,
  ])
})

test('an English paper is opened by its own id, others by the id of their assignment', () => {
  expect(analysisUrl({ ...entry, isEnglish: 1 })).toMatch(/paper-english-detail\?homeworkStudentId=1&type=1$/)
  expect(analysisUrl(entry)).toMatch(/paper-detail\?homeworkStudentId=2&type=1$/)
  // Without an assignment, a paper that is not English has no address, even though it has an id of
  // its own.
  expect([analysisUrl, reportUrl].map((urlOf) => urlOf({ id: 1, title: '' }))).toEqual([undefined, undefined])
})
