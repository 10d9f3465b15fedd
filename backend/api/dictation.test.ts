/*
 * Checks dictations by handing in typed answers for the first three words of a unit and reading
 * the stored result back as a guest. The submissions claim full marks, so the expected numbers can
 * come only from the back-end's own comparison.
 */
import { expect, test } from 'vitest'
import type { DictationResult, DictationUnit, DictationWord } from '@/api/dictation'
import type { Paged } from '@/api/records'
import { backend } from '../app'
import { books, type Book } from '../content'
import { finishLevel } from '../rules/study'
import { wordsOfUnit } from '../rules/units'
import { newClient } from '../testing'

/**
 * The cast tells TypeScript that there is at least one book, so `book` is not possibly undefined.
 */
const [book] = books as [Book]
const unit = book.units[0]!
const words = wordsOfUnit(unit).slice(0, 3)
const wordIds = words.map(({ id }) => id)

/** Returns a submission with these typed answers. It claims that all are right and earn 99 coins, which the back-end must ignore. */
const submissionOf = (useTime: number, ...texts: string[]) => ({
  bookId: book.id,
  wordIds,
  type: 1,
  useTime,
  num: 99,
  businessType: 2,
  wordDictationAnswerDTOS: texts.map((userAnswer, index) => ({ wordId: wordIds[index], userAnswer, useTime: 1, isTrue: 1 })),
})

/**
 * No sign-in is sent: the result is found by the two ids alone. A refusal arrives here as null
 * data.
 */
async function asGuest(userId: number, dictationId: number) {
  const reply = await backend.request(`/oku-api/dictation/selectDictationLog?userId=${userId}&dictationId=${dictationId}`)
  return ((await reply.json()) as { data: DictationResult | null }).data
}

test('a unit can be tested when its last level is finished', async () => {
  const { parent, get } = newClient()
  const status = async () => (await get<Paged<DictationUnit>>(`/dictation/selectUnitWordBook?bookId=${book.id}`)).data.list[0]!.status
  // The status is read before each level is finished, so it must stay 0 up to the last level and
  // turn 1 only after it.
  for (const group of unit.groups) {
    expect(await status()).toBe(0)
    finishLevel(parent, group, 60)
  }
  expect(await status()).toBe(1)
})

test('only the chosen words of a unit are dictated', async () => {
  // The id -1 belongs to no word and is left out without a refusal, so one word comes back.
  const { data } = await newClient().post<DictationWord[]>('/dictation/wordIdsDictation', [{ unitId: unit.id, wordIds: [wordIds[1], -1] }])
  expect(data).toMatchObject([{ wordName: words[1]!.name, bookId: book.id }])
})

test('each word earns one coin a day when it is spelled right', async () => {
  const { parent, post, get } = newClient()
  const submit = async (body: unknown) => (await post<number>('/dictation/wordDictationSubmit', body)).data
  // A leading space and capitals don't count as mistakes. The second word is wrong and the third
  // is not answered, so 1 of 3 is right, which gives a rate of 33 and one coin.
  const id = await submit(submissionOf(30, ` ${words[0]!.name.toUpperCase()}`, 'wrong'))
  expect(await asGuest(parent.id, id)).toMatchObject({ number: 3, trueNumber: 1, rate: 33, integralNumber: 1 })
  // In the template the array becomes a list with commas. Two words have not earned their coin
  // yet.
  expect((await get(`/dictation/wordIdsCheck?ids=${wordIds}`)).data).toBe(2)

  // All three are right now, but the first was paid before, so this adds 2 coins to the 1 from
  // before.
  const second = await submit(submissionOf(10, ...words.map(({ name }) => name)))
  expect(await asGuest(parent.id, second)).toMatchObject({ trueNumber: 3, integralNumber: 2 })
  expect(parent.coins).toBe(3)
})

test("a result is found only with its owner's id; its own id can't be guessed from an earlier one", async () => {
  const [owner, other] = [newClient(), newClient()]
  const { data: id } = await owner.post<number>('/dictation/wordDictationSubmit', submissionOf(30))
  const { data: next } = await owner.post<number>('/dictation/wordDictationSubmit', submissionOf(10))
  // The id of the result is valid, but together with another parent's id it must find nothing.
  expect(await asGuest(other.parent.id, id)).toBeNull()
  // Ids that simply counted up would differ by 1 here.
  expect(Math.abs(next - id)).toBeGreaterThan(1000)
})
