/*
 * Tests the check and the display of card numbers with tables of cases; the rows of zeros pass the
 * Luhn check and fail by their length alone.
 */
import { expect, test } from 'vitest'
import { formatBankCardDisplay, isValidBankCardNo } from './bankCard'

test.each([
  ['6217 0000 0000 8884', true],
  ['0006217000000008884', true],
  ['6217000000008885', false],
  ['0'.repeat(15), false],
  ['0'.repeat(20), false],
])('is %s a card number: %s', (card, valid) => expect(isValidBankCardNo(card)).toBe(valid))

test.each([
  ['1234', '1234'],
  ['12-345', '1234 5'],
  ['123456789012345678901', '1234 5678 9012 3456 789'],
])('%s is shown as %s', (typed, shown) => expect(formatBankCardDisplay(typed)).toBe(shown))
