/*
 * Plays levels in which a child builds sentences, and checks the saved progress, the stars, the
 * coins and the study ledger. In the helpers of child, leave saves how many sentences are built
 * and submit sends the result of a level.
 */
import { expect, test } from 'vitest'
import type { Paged } from '@/api/records'
import type { SentenceLevel, TextSentenceList } from '@/api/sentence'
import { books } from '../content'
import { sentenceTextsOf } from '../content/sentences'
import { studyOn } from '../rules/ledger'
import { newClient } from '../testing'

const LEVEL = { bookId: 4101, syncTextUnitId: 4101002 }

function child() {
  const client = newClient()
  const load = async () => (await client.get<TextSentenceList>('/wordGroupRecord/findTextSentenceList?bookId=4101&unitId=4101002')).data
  return {
    ...client,
    load,
    levels: async () => (await client.get<Paged<SentenceLevel>>('/wordGroupRecord/findUnitTestVO?bookId=4101&pageSize=999')).data.list,
    async leave(built: number, useTime: number) {
      // leave(2, 40) on six sentences sends isFinish 1, 1, 0, 0, 0, 0.
      const list = (await load()).list.map(({ sentenceId }, index) => ({ sentenceId, isFinish: Number(index < built) }))
      await client.post('/wordGroupRecord/syncSubmitStudyOut', { ...LEVEL, list, useTime })
    },
    submit: (star: number, trueNUm: number) => client.post('/wordGroupRecord/conjunctionsSubmit', { ...LEVEL, star, trueNUm, useTime: 60 }),
  }
}

test('every unit of every textbook has sentences to build', () => {
  for (const book of books) {
    // Units with fewer than four sentences drop out, so the comparison of ids fails and shows
    // which are short.
    const texts = sentenceTextsOf(book).filter(({ sentences }) => sentences.length >= 4)
    expect(texts.map(({ id }) => id)).toEqual(book.units.map(({ id }) => id))
  }
})

test('the progress of an unfinished level is saved; a save without sentences changes nothing', async () => {
  const { load, leave, post } = child()
  await leave(2, 40)
  // The empty list must not wipe the two built sentences, nor its 3 seconds change the saved 40.
  await post('/wordGroupRecord/syncSubmitStudyOut', { ...LEVEL, list: [], useTime: 3 })
  const { list, useTime } = await load()
  expect([list.map(({ isFinish }) => isFinish), useTime]).toEqual([[1, 1, 0, 0, 0, 0], 40])
})

test('a level earns coins once a day and keeps its best number of stars; playing it again starts without progress', async () => {
  const { parent, load, leave, levels, submit, post } = child()
  await post('/bookUnit/updateUnitStudySyncNow', { bookId: 4101, unitSyncId: 4101002, order: 2 })
  // 999 exceeds the six sentences of the level, yet the coins below come to 6.
  await submit(3, 999)
  await leave(6, 60)
  await submit(1, 6)
  await leave(6, 60)
  expect(parent.coins).toBe(6)
  // submit and leave both report 60 seconds per round, but two rounds give 120 and not 240.
  expect(studyOn(parent)).toMatchObject({ seconds: 120, sentences: 12 })
  expect((await levels()).slice(0, 2)).toMatchObject([
    { orderNow: 2, unitIdNow: 4101002, isFinish: 0 },
    { star: 3, isFinish: 1 },
  ])
  // The last leave had all six sentences built; a complete level is not kept as progress.
  const { list, useTime } = await load()
  expect([list.some(({ isFinish }) => isFinish), useTime]).toEqual([false, 0])
})
