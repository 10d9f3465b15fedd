/*
 * Checks the texts of a lesson: its times, its length, the address of its learning report, and the
 * labels for hours and students.
 */
import { expect, test } from 'vitest'
import { formatDetailLabel, formatStudentCount } from './labels'
import { formatClassHour, formatScheduleLocalTime, formatScheduleTimeRange, learningReportUrl } from './lesson'

// A missing part of an object counts as 0, so {} is midnight. A text must start with the hour:
// with a date before it, the result is empty.
test.each([
  ['9:5', '09:05'],
  [' 14:30:00 ', '14:30'],
  [{ hour: 9, minute: 0 }, '09:00'],
  [{}, '00:00'],
  ['2026-06-05 14:30', ''],
  ['', ''],
  [null, ''],
])('the time %j reads "%s"', (time, text) => expect(formatScheduleLocalTime(time)).toBe(text))

// A missing part takes its separator with it, so a lone start time has no hyphen.
test.each([
  [{ scheduleDate: ' 2026-06-05 ', scheduleStart: '14:00:00', scheduleEnd: '15:00:00' }, '2026-06-05 14:00-15:00'],
  [{ scheduleDate: '2026-06-05' }, '2026-06-05'],
  [{ scheduleStart: '14:00' }, '14:00'],
  [{}, '-'],
])('a lesson %j is at "%s"', (lesson, text) => expect(formatScheduleTimeRange(lesson)).toBe(text))

test.each([
  [1.5, '90'],
  [4.1, '246'],
  [undefined, '0'],
])('%s hours are %s minutes', (classHour, minutes) => expect(formatClassHour({ classHour })).toBe(minutes))

test('the address of the learning report contains a textbook only if the lesson has one', () => {
  const lesson = { classId: 5, scheduleDate: '2026-06-05', scheduleStart: '14:00:00', teacherName: 'A&B' }
  const query = 'classId=5&scheduleDate=2026-06-05&scheduleStartTime=14%3A00&scheduleEndTime=&teacherName=A%26B'
  // Compares the whole query, and so the order of the parameters, too: `bookId` has to come before
  // `studentId`.
  expect(learningReportUrl(lesson, 7).split('?')[1]).toBe(`${query}&studentId=7`)
  expect(learningReportUrl({ ...lesson, bookId: 2070 }, 7).split('?')[1]).toBe(`${query}&bookId=2070&studentId=7`)
})

// A blank subject gets a placeholder. In the last case, neither of the two types is known, so only
// the subject is left.
test.each([
  [{ subjectName: '小学数学', courseType: 0, courseGoodsType: 1 }, '小学数学一对一（正式课）'],
  [{ subjectName: ' ', courseType: 1, courseGoodsType: 0 }, '未命名学科一对多（体验课）'],
  [{ subjectName: '小学英语', courseType: 2, courseGoodsType: 2 }, '小学英语'],
])('hours of %j are labelled %s', (detail, label) => expect(formatDetailLabel(detail)).toBe(label))

test('writes the number of students as a word from one to nine', () => {
  expect([0, 1, 9, 10].map(formatStudentCount)).toEqual(['当前0人', '当前一人', '当前九人', '当前10人'])
})
