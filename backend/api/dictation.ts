import type { DictationLog } from '@/api/dictation'
import { bookById } from '../content'
import { Group, paged } from '../group'
import { Refusal } from '../refusal'
import { learnerOf } from '../rules/ledger'
import { audioOf } from '../media/speech'
import { bookRecord, groupOf, shelfOf } from '../rules/progress'
import { state } from '../state'
import type { LevelResult } from '../rules/study'

export const dictation = new Group('/dictation')

dictation.get('/selectDictationBook', ({ parent, query }) =>
  paged(
    shelfOf(parent).map((book) => bookRecord(parent, book)),
    query,
  ),
)

/** The one record that may be another learner's: results are shared with their link. */
dictation.get('/selectDictationLog', ({ query }): DictationLog => {
  const learner = state.parents.find(({ id }) => id === Number(query.userId))
  const result = learner?.results.find(({ id, kind }) => id === Number(query.dictationId) && kind === 'level')
  if (!learner || !result) throw new Refusal('没有找到这次学习记录')
  const { groupId, useTime, wordGroupCode } = result.detail as LevelResult
  const group = groupOf(groupId)
  const book = bookById(group.bookId)!
  return {
    id: result.id,
    ...learnerOf(learner),
    bookName: `${book.editionName}${book.gradeName}`,
    wordGroupCode,
    number: group.words.length,
    useTime,
    bookId: group.bookId,
    unitId: group.unitId,
    groupId,
    wordDetailVOList: group.words.map(({ id, name, paraphrase }) => ({
      wordId: id,
      wordName: name,
      paraphrase,
      englishAudioUrl: audioOf(name),
    })),
  }
})
