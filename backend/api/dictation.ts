/*
 * Serves dictations from the choice of a book to the stored result. The parent picks a book and
 * units, gets the words, hands in the typed answers, and the result is later read by its id.
 * Results of levels and of dictations lie in the same list of a parent and are told apart by
 * `kind`. Everything but that last reading needs a sign-in.
 */
import type { DictationConfig, DictationLog, DictationResult, DictationSubmit } from '@/api/dictation'
import { EndpointGroup, paged } from '../endpointGroup'
import { Refusal } from '../refusal'
import { changeConfig, dictationResult, storeDictation, unpaidWords, wordsToDictate, type StoredDictation } from '../rules/dictations'
import { nameAndAvatarOf } from '../rules/ledger'
import { bookOf, bookRecord, groupOf, shelfOf } from '../rules/progress'
import type { LevelResult } from '../rules/study'
import { isStudied, listedUnit, listedWord } from '../rules/units'
import { parentWithId, type Parent } from '../state'

/** Id of the book that is offered while the shelf is empty. */
const DEFAULT_BOOK = 600

export const dictation = new EndpointGroup('/dictation')

dictation.get('/selectDictationBook', ({ parent, query }) => {
  const shelf = shelfOf(parent)
  // The default book is only shown, not put on the shelf.
  const records = (shelf.length ? shelf : [bookOf(DEFAULT_BOOK)]).map((book) => bookRecord(parent, book))
  return paged(records, query)
})

dictation.get('/selectUnitWordBook', ({ parent, query }) => {
  const page = paged(bookOf(query.bookId).units, query)
  // The units are cut to one page first, so the parent's progress is looked up only for those that
  // are shown.
  return { ...page, list: page.list.map((unit) => listedUnit(unit, isStudied(parent, unit))) }
})

// The body takes its type from the rule's first parameter, so the two can't drift apart.
dictation.post<Parameters<typeof wordsToDictate>[0]>('/wordIdsDictation', ({ body }) => wordsToDictate(body))

dictation.get('/selectUserDictationConfig', ({ parent }) => parent.dictationConfig)

dictation.post<DictationConfig>('/updateUserDictationConfig', ({ parent, body }) => changeConfig(parent, body))

// Turns "5,7" into the numbers 5 and 7 and returns how many of those words can still earn a coin.
dictation.get('/wordIdsCheck', ({ parent, query }) => unpaidWords(parent, (query.ids ?? '').split(',').map(Number)).length)

dictation.postOnce<DictationSubmit>('/wordDictationSubmit', ({ parent, body }) => storeDictation(parent, body))

/**
 * A stored level result holds little more than the group and the time. Book, unit and words are
 * looked up in the catalogue each time, so the log shows the content as it is now, and `number` is
 * the size of the group.
 */
function levelLog(learner: Parent, id: number, { groupId, useTime, wordGroupCode }: LevelResult): DictationLog {
  const { bookId, unitId, words } = groupOf(groupId)
  const { editionName, gradeName } = bookOf(bookId)
  return {
    id,
    ...nameAndAvatarOf(learner),
    bookName: `${editionName}${gradeName}`,
    wordGroupCode,
    number: words.length,
    useTime,
    bookId,
    unitId,
    groupId,
    wordDetailVOList: words.map(listedWord),
  }
}

/** Returns the result of a level or a dictation. Guests can read it, too, as the app shares links to results. */
dictation.guest.get('/selectDictationLog', ({ query }): DictationLog | DictationResult => {
  // A guest has no parent of their own, so the owner is named in the query.
  const learner = parentWithId(query.userId)
  // Only this learner's results are searched, so an id that belongs to somebody else is not found.
  // A missing id becomes NaN and matches nothing.
  const result = learner?.results.find(({ id }) => id === Number(query.dictationId))
  // Checking `kind` does not narrow the type of `detail`, hence the casts. Each must match the
  // kind tested on its line.
  if (learner && result?.kind === 'level') return levelLog(learner, result.id, result.detail as LevelResult)
  if (learner && result?.kind === 'dictation') return dictationResult(learner, result.detail as StoredDictation)
  // An unknown learner and an unknown result get the same message, so the reply doesn't tell which
  // of the two ids was wrong.
  throw new Refusal('没有找到这次学习记录')
})
