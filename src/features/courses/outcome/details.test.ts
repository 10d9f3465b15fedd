/*
 * Checks the order, the trimming and the omission of rows.
 */
import { expect, test } from 'vitest'
import { detailsOf } from './details'

test('the subject is in the second row, or in the last one', () => {
  const query = {
    num: ' 3 ',
    subjectName: '小学数学',
    studentName: '100%',
    studentAccount: 'lm7',
    phone: '13800000001',
  }
  // Only the number loses its spaces here, and a name with a percent sign passes through
  // undecoded.
  expect(detailsOf(query).map(([, value]) => value)).toEqual(['3', '小学数学', '100%', 'lm7', '13800000001'])
  expect(detailsOf(query, { subjectLast: true }).map(([label]) => label)).toEqual([
    '购买课时',
    '上课学生',
    '学生端账号',
    '联系方式',
    '科目',
  ])
})

test('placeholders and empty values get no row', () => {
  // The hours row stays because a missing number counts as 1.
  expect(detailsOf({ studentName: 'NULL', studentAccount: ' ', phone: '12345' })).toEqual([['购买课时', '1']])
})
