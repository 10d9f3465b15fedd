/*
 * Follows a trial lesson form from the offered times through checking and sending to its draft.
 * Most cases start from `filled`, a form that lacks only a lesson time, and change just the fields
 * that matter. `days` and `time` are computed from a fixed moment, so the expected dates don't
 * depend on the day of the run.
 */
import { describe, expect, test } from 'vitest'
import { applyFormDraft, draftOf, parseDraft, restoreTimeFromDraft, toWishedTime } from './draft'
import {
  bookQueryOf,
  emptyForm,
  isSameForm,
  limitToTotal,
  objectionToLookup,
  remarkOf,
  validateForm,
  type Exam,
  type TrialForm,
} from './form'
import { clampIndexes, formatTimeToHms, listOfferedDays, timeAt } from './times'

const SLOTS = [
  { id: 1, startTime: '09:00', endTime: '10:00' },
  { id: 2, startTime: '14:30', endTime: '15:30' },
  { id: 3, startTime: '19:00', endTime: '20:00' },
]
/**
 * Months count from 0, so this is 7 March 2025, 14:30. Tomorrow keeps the slots 2 and 3, since a
 * slot that starts exactly at the current time still counts.
 */
const days = listOfferedDays(SLOTS, new Date(2025, 2, 7, 14, 30))
/**
 * Index 1 among tomorrow's two slots is the slot with id 3, at 19:00 on 8 March.
 */
const time = timeAt(days, [0, 1])!

const exam = (fields: Partial<Exam> = {}): Exam => ({ ...emptyForm().examInfo[0]!, ...fields })
const filled = (fields: Partial<TrialForm> = {}): TrialForm => ({
  ...emptyForm(),
  ...{ gradeId: 130, gradeName: '三年级', typedEdition: '语文人教版' },
  ...fields,
})

describe('the times on offer', () => {
  // At 20:00 no slot is left for tomorrow, so the 15 days begin a day later and also end a day
  // later.
  test.each([
    [14, 30, '03-08 (周六)', [2, 3], '2025-03-22'],
    [20, 0, '03-09 (周日)', [1, 2, 3], '2025-03-23'],
  ])('at %i:%i they begin on %s', (hours, minutes, label, firstSlots, lastDate) => {
    const [first, ...later] = listOfferedDays(SLOTS, new Date(2025, 2, 7, hours, minutes))
    expect([first!.label, first!.slots.map(({ id }) => id), later.at(-1)!.date]).toEqual([label, firstSlots, lastDate])
    expect(later.map(({ slots }) => slots)).toEqual(Array(14).fill(SLOTS))
  })

  test('the index of the slot is limited to the slots of the day', () => {
    expect(clampIndexes(days, [1, 2])).toEqual([1, 2])
    // Tomorrow has two slots, so index 2 drops to 1.
    expect(clampIndexes(days, [0, 2])).toEqual([0, 1])
    // Without slots the days still exist, but there is no time to choose.
    expect(timeAt(listOfferedDays([], new Date()), [0, 0])).toBeUndefined()
  })

  // Pads each part to two digits, adds missing seconds and cuts off fractions. A text without a
  // colon stays as it is.
  test.each([
    ['9:5:0', '09:05:00'],
    [' 9:30 ', '09:30:00'],
    ['09:30:15.000', '09:30:15'],
    ['0930', '0930'],
  ])('%s is sent as %s', (typed, sent) => expect(formatTimeToHms(typed)).toBe(sent))
})

// 200 is the limit even without a total. An empty score stays empty instead of becoming 0.
test.each([
  ['250', '', '200'],
  ['9a9', '', '99'],
  ['95', '80', '80'],
  ['', '80', ''],
])('the score %s with a total of %s becomes %s', (typed, total, kept) => expect(limitToTotal(typed, total)).toBe(kept))

// "语文 " is long enough for a subject, but nothing remains for the edition after trimming.
test.each<[Partial<TrialForm>, string]>([
  [{ gradeName: '' }, '请先选择学生年级'],
  [{ typedEdition: '语' }, '请先输入学科（如语文、数学）'],
  [{ typedEdition: '语文 ' }, '请输入版本关键词'],
  [{}, ''],
])('a lookup with %j: %s', (fields, objection) => expect(objectionToLookup(filled(fields))).toBe(objection))

test('a search in the catalogue contains the school stage before the subject', () => {
  const form = filled({ gradeId: 210, gradeName: '高一', typedEdition: '数学 北师大 ' })
  expect(bookQueryOf(form)).toEqual({ subjectName: '高中数学', editionName: '北师大', gradeName: '高一' })
})

describe('sending', () => {
  // Rows with two mistakes fix the order of the checks: grade, edition, exams, then the wished
  // score. A score of 0 is valid, while a total or a wished score of 0 is not. The last row fails
  // only because no time is passed.
  test.each<[Partial<TrialForm>, string]>([
    [{ gradeId: null, typedEdition: '' }, '请选择学生年级'],
    [{ typedEdition: ' ', wishScore: '0' }, '请输入书本版本'],
    [{ examInfo: [exam({ totalScore: '0' })], wishScore: '0' }, '第1次考试总分不能超过200'],
    [{ examInfo: [exam(), exam({ score: '201' })] }, '第2次考试分数不能超过200'],
    [{ examInfo: [exam(), exam(), exam({ totalScore: '80', score: '95' })] }, '第3次考试分数不能大于总分'],
    [{ wishScore: '0' }, '期望提高分数不能超过200'],
    [{ examInfo: [exam({ totalScore: '100', score: '0' })] }, '请选择期望上课时间'],
  ])('%j is rejected: %s', (fields, objection) => expect(validateForm(filled(fields))).toBe(objection))

  test('only the fields that were filled in are sent, including a score of 0', () => {
    const examInfo = [exam({ type: 2 }), exam(), exam({ totalScore: '100', score: '0' })]
    // The conversion to JSON drops undefined fields, as sending does. An `editionId` of 0 counts
    // as no book and disappears, but the score "0" is a filled-in text and stays.
    const sent = JSON.stringify(remarkOf(7, filled({ examInfo, editionId: 0, selectedTagIds: [3, 1], remark: ' ' }), time))
    expect(JSON.parse(sent)).toStrictEqual({
      ...{ experienceOrderId: 7, gradeId: 130, edition: '小学语文人教版', remark: '', tags: '3,1' },
      ...{ examTypeOne: 2, examTotalScoreThree: 100, examScoreThree: 0 },
      ...{ classDate: '2025-03-08 00:00:00', startTime: '19:00:00', endTime: '20:00:00' },
    })
  })

  // The order id, edition id and photo may differ, because `isSameForm` takes them from the sent
  // form. Dates and times are compared after formatting, so "20:0" equals "20:00:00". Another day
  // or remark makes it a different form.
  test.each([
    [{}, true],
    [{ experienceOrderId: 31, editionId: null, bookImage: null, wishScore: null }, true],
    [{ classDate: '2025-03-08T00:00:00', startTime: '19:00', endTime: '20:0' }, true],
    [{ classDate: '2025-03-09 00:00:00' }, false],
    [{ remark: '晚上' }, false],
  ])('after a lost reply, an order with the form and %j has it: %s', (differing, isSame) => {
    const sent = remarkOf(7, filled({ editionId: 4, bookImage: 'a.png' }), time)
    expect(isSameForm({ ...sent, ...differing } as typeof sent, sent)).toBe(isSame)
  })
})

describe('a draft', () => {
  test('restores the form and the lesson time', () => {
    const examInfo = [exam({ type: 2, typeName: '月考', score: '88' }), exam(), exam()]
    const form = filled({ examInfo, editionId: 4, subjectId: 5, selectedBookId: 6, bookImage: 'a.png', selectedTagIds: [8, 1] })
    // Passes through JSON, as a stored draft does. The edition gains "小学" in `draftOf` and loses
    // it again in `applyFormDraft`.
    const draft = parseDraft(JSON.stringify(draftOf(form, toWishedTime(time))))!
    expect(applyFormDraft(emptyForm(), draft)).toEqual(form)
    expect(restoreTimeFromDraft(days, draft)).toEqual([0, 1])
  })

  test('restores only values that are still valid', () => {
    // One exam row instead of three is ignored, "上" is removed from the grade name, and 999 is
    // lowered to 200.
    const draft = { gradeId: 130, gradeName: '三年级上', edition: '小学语文人教版', examInfo: [exam({ type: 1 })], wishScore: '999' }
    expect(applyFormDraft(emptyForm(), draft)).toEqual(filled({ wishScore: '200' }))
    expect(restoreTimeFromDraft(days, { classDate: '2025-03-07', timeSlotId: 3 })).toBeUndefined()
    // Slot 1 begins at 09:00, which is less than 24 hours after the fixed moment, so that day
    // doesn't offer it.
    expect(restoreTimeFromDraft(days, { classDate: '2025-03-08', timeSlotId: 1 })).toBeUndefined()
    // No slot has the id 9, so the start and end find the slot at index 1.
    expect(restoreTimeFromDraft(days, { classDate: '2025-03-09', timeSlotId: 9, startTime: '14:30', endTime: '15:30' })).toEqual([1, 1])
    expect(parseDraft('{"gradeId":')).toBeUndefined()
  })
})
