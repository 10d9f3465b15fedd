/*
 * Checks through real endpoints that a request with an idempotency key takes effect once, and that
 * its first outcome, success or refusal, is what a repeat gets. Each test creates its own client
 * and parent, sends the key in the `ERRAND_HEADER` header, and compares the answers with what the
 * state holds. The last test also saves to a temporary folder, opens it again and moves the clock,
 * so it has to restore both at its end.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { ERRAND_HEADER } from '@/api/records'
import { books } from './content'
import { digestOf } from './rules/passwords'
import { wordsOfUnit } from './rules/units'
import { demoRealName } from './rules/real-name/demo'
import { balanceOf, changeBalance, MoneyReason } from './rules/wallet/money'
import { openState, startSaving, state, type Parent } from './state'
import { newClient } from './testing'

const unit = books[0]!.units[0]!
const wordIds = wordsOfUnit(unit).map(({ id }) => id)

const DAY = 24 * 60 * 60 * 1000

interface Work {
  path: string
  body: object
  /**
   * Picks the list to which the endpoint adds its record. The ids must be in the order of the
   * requests, as they are compared with the answers.
   */
  savedWork: (parent: Parent) => { id: number }[]
}

test.each<Work>([
  {
    path: '/wordGroupRecord/unitWordSubmit',
    body: {
      ...{ bookId: String(unit.bookId), unitId: String(unit.id), testType: '1', useTime: 59 },
      unitWordTestLogDTOList: wordIds.map((wordId) => ({ wordId, isTrue: 1, score: 95 })),
    },
    savedWork: ({ unitTests }) => unitTests,
  },
  {
    path: '/phonetic/phoneticSubmit',
    body: { phoneme: 0, useTime: 59, phoneticDetailDTOS: [{ itemId: 1, score: 95 }] },
    savedWork: ({ phonetics }) => phonetics.lessons,
  },
  {
    path: '/dictation/wordDictationSubmit',
    body: { bookId: unit.bookId, wordIds, type: 1, useTime: 59, num: 1, businessType: 0, wordDictationAnswerDTOS: [] },
    savedWork: ({ results }) => results,
  },
])('$path: equal work counts once for each idempotency key', async ({ path, body, savedWork }) => {
  const { parent, post } = newClient()
  const handIn = async (key: string) => (await post<number>(path, body, { [ERRAND_HEADER]: key })).data
  // The bodies are equal and only the keys differ, so both count. The repeats below must return
  // the same two ids, and four requests leave two records.
  const ids = [await handIn('first'), await handIn('second')]
  expect([await handIn('first'), await handIn('second')]).toEqual(ids)
  expect(savedWork(parent).map(({ id }) => id)).toEqual(ids)
})

test('a request with the key of a refused one is refused, too, even if it would succeed now; with a new key it succeeds', async () => {
  const payPassword = digestOf('123456')
  const { parent, post } = newClient({ payPassword })
  changeBalance(parent, 500_00, MoneyReason.Adjustment)
  const give = (key: string, digest = '') =>
    post(`/parent/points/createPointsTransfer?points=100&payPassword=${digest}`, {}, { [ERRAND_HEADER]: key })
  const refusal = await give('first')
  expect(refusal.msg).toBe('支付密码错误')
  // The digest is right this time, yet the stored refusal comes back and the balance stays
  // untouched.
  expect(await give('first', payPassword)).toEqual(refusal)
  expect(balanceOf(parent)).toBe(500_00)
  expect((await give('second', payPassword)).code).toBe(0)
})

test('keys are remembered for 30 days, also after a restart; saving a key takes no longer when there are hundreds', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'lumetta-'))
  // Each line ends with a line break, so the last piece of the split is empty and the one before
  // it is the latest save.
  const sizeOfLastSave = () => readFileSync(join(folder, 'changes.jsonl'), 'utf8').split('\n').at(-2)!.length
  openState(folder)
  startSaving()
  const payPassword = digestOf('123456')
  const { parent, post } = newClient({ payPassword })
  demoRealName(parent)
  changeBalance(parent, 500_00, MoneyReason.Adjustment)
  const recipient = { withdrawType: 1, realName: '林晓', accountNo: 'linxiao', qrcodeImg: 'uploads/code.png' }
  const withdraw = (key: string, digest = '') =>
    post('/parent/points/applyPointWithdraw', { ...recipient, amount: 100, payPassword: digest }, { [ERRAND_HEADER]: key })
  expect((await withdraw('first', payPassword)).code).toBe(0)
  const sizeWithOneKey = sizeOfLastSave()
  for (let other = 100; other < 400; other++) await post('/parent/points/usedPointsTransfer?code=1', {}, { [ERRAND_HEADER]: String(other) })
  expect(sizeOfLastSave()).toBeLessThan(sizeWithOneKey)

  openState(folder)
  startSaving()
  vi.setSystemTime(Date.now() + 29 * DAY)
  // Answered from the reloaded outcomes. A second withdrawal would leave 300_00, not 400_00.
  expect((await withdraw('first')).code).toBe(0)
  expect(balanceOf(state.parents.at(-1)!)).toBe(400_00)
  // Now the keys are at least 30 days old. The repeat on day 29 did not renew the first one.
  vi.setSystemTime(Date.now() + DAY)
  // Expired keys are removed only when another outcome is saved, whoever the parent is, so this
  // request clears the old ones and leaves its own.
  await newClient().post('/parent/points/usedPointsTransfer?code=1', {}, { [ERRAND_HEADER]: 'latest' })
  expect(Object.keys(state.answered)).toHaveLength(1)

  vi.useRealTimers()
  openState(undefined)
  rmSync(folder, { recursive: true })
})
