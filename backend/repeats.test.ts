import { expect, test } from 'vitest'
import { ERRAND_HEADER } from '@/api/records'
import { books } from './content'
import { wordsOfUnit } from './rules/units'
import type { Parent } from './state'
import { newClient } from './testing'

const unit = books[0]!.units[0]!
const wordIds = wordsOfUnit(unit).map(({ id }) => id)

interface Work {
  path: string
  body: object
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
  expect([await handIn('first'), await handIn('second')]).toEqual(ids)
  expect(kept(parent).map(({ id }) => id)).toEqual(ids)
})
