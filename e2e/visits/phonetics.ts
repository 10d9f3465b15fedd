/*
 * Feeds two pages with the phonetic items that have no `phoneme`. The second visit submits a score
 * for each of them and passes on the server's result.
 */
import type { PhoneticItem } from '../../src/api/phonetic'
import type { Visitor, Visits } from '../visit'

const monophthongs = async ({ ask }: Visitor) =>
  (await ask<PhoneticItem[]>('/phonetic/selectPhoneticAll')).filter(({ phoneme }) => !phoneme)

export const visits: Visits = {
  'monophthong-learning/monophthong': async (visitor) => ({ data: JSON.stringify(await monophthongs(visitor)) }),
  'monophthong-learning/monophthong-complete': async (visitor) => {
    // Mixes high and low scores: id 7 gives 94, id 10 gives 55.
    const phoneticDetailDTOS = (await monophthongs(visitor)).map(({ id }) => ({ itemId: id, score: id % 5 ? 101 - id : 55 }))
    return { result: await visitor.ask<number>('/phonetic/phoneticSubmit', { phoneme: 0, useTime: 480, phoneticDetailDTOS }) }
  },
}
