/*
 * Tests the unit tests of the vocabulary: handing them in, the pass marks, the reports and the
 * printed word list. A pupil is a new account that fetches the ten words of one unit and hands in
 * answers for some of them. The results are then read back through the endpoints or from the
 * parent object.
 */
import { expect, test } from 'vitest'
import type { Paged } from '@/api/records'
import type { UnitTestRecord, UnitTestResult, UnitTestWord } from '@/api/unitTest'
import { addDays, today } from '../rules/ledger'
import { printedRow, wordListOf } from '../rules/unit-tests/wordList'
import { newClient } from '../testing'

const UNIT = { bookId: '4101', unitId: '4101001' }
const OF_UNIT = new URLSearchParams(UNIT)

function pupil() {
  const client = newClient()
  const ask = async <Data>(path: string) => (await client.get<Data>(`/wordGroupRecord/${path}`)).data
  // The body comes last, so a test can replace the unit or any other field with a wrong one.
  const submit = (body: object) => client.post<number>('/wordGroupRecord/unitWordSubmit', { ...UNIT, useTime: 59, ...body })

  /** Hands in a test with right answers for the first `rightCount` of the unit's ten words, and none for the others. */
  async function take(testType: string, rightCount: number) {
    const { wordTestVOList } = await ask<{ wordTestVOList: UnitTestWord[] }>(`unitWordTest?${OF_UNIT}`)
    // Words that are left out count as wrong: 7 answers of 10 give a rate of 70.
    const unitWordTestLogDTOList = wordTestVOList.slice(0, rightCount).map(({ wordId }) => ({ wordId, isTrue: 1 }))
    return (await submit({ testType, unitWordTestLogDTOList })).data
  }
  return { ...client, ask, submit, take }
}

test('a test is passed with 80% right answers, and stays passed after a worse one', async () => {
  const { ask, take } = pupil()
  await take('1', 8)
  // The first test passes with 8 of 10, exactly the limit of 80%, and this one with 1 of 10
  // doesn't undo it.
  await take('1', 1)
  const failed = await take('2', 7)
  // 1 is passed and 0 is failed; null means that this type hasn't been taken.
  expect(await ask(`selectTestTypeStatus?${OF_UNIT}`)).toEqual({ soundIsPass: 1, dictationIsPass: 0, chineseIsPass: null })
  expect(await ask<UnitTestResult>(`unitWordTesDetail?unitWordTesId=${failed}`)).toMatchObject({ num: 10, trueNum: 7, rate: 70, start: 3 })
})

test("another learner's report can't be read", async () => {
  const id = await pupil().take('3', 10)
  // Every call of `pupil` creates another account, so reader and author differ here.
  expect(await pupil().ask(`unitWordTesDetail?unitWordTesId=${id}`)).toBeNull()
})

test('the list contains every test of the last 60 days', async () => {
  const { parent, ask, take } = pupil()
  const ids = [await take('3', 1), await take('3', 1), await take('3', 1)]
  // Moves the oldest test to 61 days ago, just outside the period. The other two are expected
  // newest first.
  parent.unitTests[0]!.time = `${addDays(today(), -61)} 23:00:00`
  const { list } = await ask<Paged<UnitTestRecord>>('unitWordTestList?bookId=4101')
  expect(list.map(({ id }) => id)).toEqual([ids[2], ids[1]])
})

// Each fault replaces one field of a submission: an unknown type, a unit that doesn't go with the
// book, or no answers at all.
test.each([{ testType: '4' }, { unitId: '4102001' }, { unitWordTestLogDTOList: [] }])('a test with %j is refused', async (fault) => {
  const { parent, submit } = pupil()
  expect((await submit({ testType: '1', unitWordTestLogDTOList: [{ wordId: 1 }], ...fault })).code).not.toBe(0)
  // A refusal must come before anything is stored.
  expect(parent.unitTests).toEqual([])
})

test('in the printed word list, columns that are switched off are empty', () => {
  // The second word of the unit. A hidden column stays as an empty text, so the columns after it
  // keep their places.
  const dog = wordListOf(UNIT)[1]!
  expect(printedRow(dog, { showWord: false, showPhonetic: true, showParaphrase: true })).toEqual([
    '1-1',
    '',
    'UK [dɒg]\nUS [dɔːg]',
    'n. 狗',
  ])
  expect(printedRow(dog, { showWord: true, showPhonetic: false, showParaphrase: false })).toEqual(['1-1', 'dog', '', ''])
})
