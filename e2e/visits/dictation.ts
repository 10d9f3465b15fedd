/*
 * Both dictation pages work on the words of the first unit of book 4101, fetched through the
 * visitor's requests. The spelling page receives them whole as JSON, while the completion page
 * needs a result that was submitted beforehand.
 */
import type { DictationUnit, DictationWord } from '../../src/api/dictation'
import type { Visitor, Visits } from '../visit'

async function wordsOfFirstUnit({ ask }: Visitor) {
  const { list } = await ask<{ list: DictationUnit[] }>('/dictation/selectUnitWordBook?bookId=4101')
  const { unitId, wordDetailVOList = [] } = list[0]!
  return ask<DictationWord[]>('/dictation/wordIdsDictation', [{ unitId, wordIds: wordDetailVOList.map(({ wordId }) => wordId) }])
}

export const visits: Visits = {
  'dictation/spelling': async (visitor) => ({ data: JSON.stringify(await wordsOfFirstUnit(visitor)), type: 'online' }),
  'dictation/speling-complete': async (visitor) => {
    const words = await wordsOfFirstUnit(visitor)
    // The second answer loses its first letter, for example "anda" for "panda", so the result
    // contains a mistake.
    const result = await visitor.ask<number>('/dictation/wordDictationSubmit', {
      wordIds: words.map(({ wordId }) => wordId),
      type: 1,
      useTime: 95,
      businessType: 2,
      wordDictationAnswerDTOS: words.map(({ wordId, wordName }, index) => ({ wordId, userAnswer: wordName.slice(index === 1 ? 1 : 0) })),
    })
    return { result }
  },
}
