/*
 * Checks the referrer text, the detection of profile changes and the matching of sensitive words.
 */
import { expect, test } from 'vitest'
import { changesFrom, editableOf, findHitSensitiveWord, recommenderText, sensitiveWordsIn } from './profile'

test.each([
  [{ inviteName: '周', invitePhone: '13800000003' }, '周  138****0003'],
  [{ invitePhone: '123456' }, '123456'],
  [{ inviteName: '周' }, '周'],
  [{}, '未填写'],
])('the referrer %j', (profile, text) => expect(recommenderText(profile)).toBe(text))

test('spaces around a name are no change; an empty name is one', () => {
  const baseline = editableOf({ name: '明明', imagePath: 'a' })
  // `editableOf` trims the name, so it equals the baseline and its key must be absent, not just
  // undefined.
  expect(changesFrom(baseline, editableOf({ name: ' 明明 ', imagePath: 'b' }))).toStrictEqual({ imagePath: 'b' })
  expect(changesFrom(baseline, editableOf({ name: ' ', imagePath: 'a' }))).toStrictEqual({ name: '' })
})

test('an empty entry in the list of sensitive words matches no name', () => {
  // The null entry is dropped here, and ' ' is skipped after trimming. Otherwise the empty text
  // would match every name.
  const words = sensitiveWordsIn({ list: [null, ' ', ' 客服 '] })
  expect(['我是客服呀', '明 明'].map((name) => findHitSensitiveWord(words, name))).toEqual(['客服', undefined])
})
