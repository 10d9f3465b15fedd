/*
 * Tests the number checks for each type of document, the age limit, the error messages and the
 * cleaning of typed text, with a fixed clock.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { cleanLicenceNo, getLicenceNoErrorMessage, isValidIdCardBirthDate, validateLicenceNo } from './licence'

// With today at 15 June 2026, a person born on 20080615 turns 18 today and passes, while 20080616
// is one day too late.
beforeAll(() => void vi.useFakeTimers({ now: new Date(2026, 5, 15, 9) }))
afterAll(() => void vi.useRealTimers())

/**
 * One ending serves all dates because the check digit isn't verified. Its small x shows that
 * capitals aren't required.
 */
const bornOn = (date: string) => `110101${date}001x`

test.each([
  {
    type: 'ID_CARD',
    valid: [...['19500101', '20000229', '20080615'].map(bornOn), ` ${bornOn('19900101')} `],
    invalid: [
      ...['19491231', '20080616', '19990229', '19900431', '19901301', '19900100'].map(bornOn),
      '110101 19900101001X',
      'X'.repeat(18),
    ],
  },
  {
    type: 'HM_VISITORPASS',
    valid: ['h1234 5678', 'M12345678AB', '123456789', bornOn('19900101')],
    invalid: ['H1234567', 'C12345678', '123456789012'],
  },
  { type: 'PASSPORT', valid: ['e1234', '12345', 'E 1234 5678'], invalid: ['E123', 'E-12345', '1'.repeat(18), ' '] },
  { type: 'OTHER', valid: [bornOn('19900101')], invalid: ['E12345678'] },
])('numbers of a $type', ({ type, valid, invalid }) => {
  // Filtering both lists together makes a failure show which number was wrongly accepted or
  // refused.
  expect([...valid, ...invalid].filter((number) => validateLicenceNo(type, number))).toEqual(valid)
})

test('on 29 February, a person who was born on 1 March 18 years ago is of age', () => {
  // 29 February 2010 doesn't exist, so `Date` moves the limit to 1 March 2010.
  expect(['20100301', '20100302'].map((date) => isValidIdCardBirthDate(date, new Date(2028, 1, 29)))).toEqual([true, false])
})

test('the message says whether the birth date or the whole number is wrong', () => {
  expect(getLicenceNoErrorMessage('ID_CARD', bornOn('20200101'))).toContain('出生日期')
  expect(getLicenceNoErrorMessage('ID_CARD', '1101')).toContain('18位')
  expect(getLicenceNoErrorMessage('OTHER', bornOn('20200101'))).toBe('请输入正确的证件号码')
})

test('characters that the type of document does not allow are removed', () => {
  expect(cleanLicenceNo('ID_CARD', ' 1a2-x')).toBe('12X')
  // The limit is 17 characters: "E1" and 15 of the 20 twos.
  expect(cleanLicenceNo('PASSPORT', `e 1${'2'.repeat(20)}`)).toBe(`E1${'2'.repeat(15)}`)
})
