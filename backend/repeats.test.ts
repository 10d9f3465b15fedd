/*
 * Sends the same request several times under equal and different keys, then compares the replies
 * with what the parent's state holds. The first test covers work that is handed in, the second a
 * refused transfer of points.
 */
import { expect, test } from 'vitest'
import { ERRAND_HEADER } from '@/api/records'
import { books } from './content'
import { digestOf } from './rules/passwords'
import { wordsOfUnit } from './rules/units'
import { balanceOf, bookMoney, MoneyReason } from './rules/wallet/money'
import type { Parent } from './state'
import { newClient } from './testing'

const unit = books[0]!.units[0]!
const wordIds = wordsOfUnit(unit).map(({ id }) => id)

interface Work {
  path: string
  body: object
  /**
   * Picks the list in which the endpoint stores the work. Its ids are compared with the numbers
   * that the endpoint answered.
   */
  kept: (parent: Parent) => { id: number }[]
}

test.each<Work>([
  {
    path: '/wordGroupRecord/unitWordSubmit',
    body: {
      ...{ bookId: String(unit.bookId), unitId: String(unit.id), testType: '1', useTime: 59 },
      unitWordTestLogDTOList: wordIds.map((wordId) => ({ wordId, isTrue: 1, score: 95 })),
    },
    kept: ({ unitTests }) => unitTests,
  },
  {
    path: '/phonetic/phoneticSubmit',
    body: { phoneme: 0, useTime: 59, phoneticDetailDTOS: [{ itemId: 1, score: 95 }] },
    kept: ({ phonetics }) => phonetics.lessons,
  },
  {
    path: '/dictation/wordDictationSubmit',
    body: { bookId: unit.bookId, wordIds, type: 1, useTime: 59, num: 1, businessType: 0, wordDictationAnswerDTOS: [] },
    kept: ({ results }) => results,
  },
])('$path: the same work done twice counts twice, and once however often it comes with its key', async ({ path, body, kept }) => {
  const { parent, post } = newClient()
  const handIn = async (key: string) => (await post<number>(path, body, { [ERRAND_HEADER]: key })).data
  const ids = [await handIn('first'), await handIn('second')]
  // Both repeats come after both originals, so a key has to be remembered even when another one
  // was used in between.
  expect([await handIn('first'), await handIn('second')]).toEqual(ids)
  // Four requests leave exactly two records, in the order in which they were first handed in.
  expect(kept(parent).map(({ id }) => id)).toEqual(ids)
})

test('a refusal is repeated, also to the first request when that comes late; another key begins anew', async () => {
  const payPassword = digestOf('123456')
  const { parent, post } = newClient({ payPassword })
  bookMoney(parent, 500_00, MoneyReason.Adjustment)
  const give = (key: string, digest = '') =>
    post(`/parent/points/createPointsTransfer?points=100&payPassword=${digest}`, {}, { [ERRAND_HEADER]: key })
  const refusal = await give('first')
  expect(refusal.msg).toBe('支付密码错误')
  // The digest is right this time, but the key was already refused, so the stored refusal comes
  // back and the balance stays as it was.
  expect(await give('first', payPassword)).toEqual(refusal)
  expect(balanceOf(parent)).toBe(500_00)
  expect((await give('second', payPassword)).code).toBe(0)
})
