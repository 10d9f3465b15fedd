/*
 * Lets a parent browse the books, keep some on a shelf, choose the current one and open its
 * levels. The catalogue is read-only and shared, while the choice, the shelf and the progress
 * belong to the parent. The lists are built by filtering the catalogue and joining the parent's
 * progress to each book. Ids may arrive as text, so they are converted with Number before a
 * comparison.
 */
import type { BookForm, Edition, ShelfEdition, Subject, TrialUnit, UnitStatus } from '@/api/bookUnit'
import { bookById, books, type Book } from '../content'
import { EndpointGroup } from '../endpointGroup'
import { Refusal } from '../refusal'
import { bookOf, bookRecord, groupOf, progressIn, testsPassed } from '../rules/progress'
import { openSentenceLevel, sentenceTextOf } from '../rules/sentences/levels'
import type { Parent } from '../state'

const TRIAL_BOOK = 600

export const bookUnit = new EndpointGroup('/bookUnit')

/**
 * The edition's id is given under two names, `id` and `editionId`.
 */
const editionOf = ({ editionId, editionName }: Book): Edition => ({ id: editionId, editionId, editionName })

/**
 * A Map keeps the place of the first item with a key but the value of the last: A1, B, A2 with the
 * keys A, B, A become A2, B.
 */
function withoutRepeats<Item>(items: Item[], key: (item: Item) => unknown) {
  return [...new Map(items.map((item) => [key(item), item])).values()]
}

bookUnit.get('/selectBookStudy', ({ parent }) => {
  // A parent who has not chosen a book gets null, not a refusal.
  const book = bookById(parent.bookId ?? 0)
  return book ? bookRecord(parent, book) : null
})

// The conditions add up, and an empty or absent one is skipped, so an empty form returns all
// books. `gradeId` is compared with the subject id of a book, and `editionName` may be just a part
// of the name.
bookUnit.post<BookForm>('/selectBooks', ({ parent, body }) => {
  const { gradeId, editionId, editionName } = body
  return books
    .filter((book) => !gradeId || book.subjectId === Number(gradeId))
    .filter((book) => !editionId || book.editionId === Number(editionId))
    .filter((book) => !editionName || book.editionName.includes(editionName))
    .map((book) => bookRecord(parent, book))
})

bookUnit.get('/subjectList', (): Subject[] =>
  withoutRepeats(
    books.map(({ subjectId, subjectName }) => ({ subjectId, subjectName })),
    ({ subjectId }) => subjectId,
  ),
)

// Without a subject id, Number gives NaN, which equals nothing, so the list is empty.
bookUnit.get('/getEditionBySubjectId', ({ query }): Edition[] =>
  withoutRepeats(books.filter(({ subjectId }) => subjectId === Number(query.subjectId)).map(editionOf), ({ id }) => id),
)

/** Returns the units of the trial book, which the app shows as if each were a book, or null for other books. */
bookUnit.get('/getExperienceByBookId', ({ query }): TrialUnit[] | null => {
  const book = bookById(Number(query.bookId))
  if (book?.id !== TRIAL_BOOK) return null
  return book.units.map(({ id, name, groups }) => ({
    bookId: book.id,
    unitId: id,
    unitName: name,
    groupId: groups[0]?.id ?? null,
    gradeName: name,
    subjectId: book.subjectId,
    subjectName: book.subjectName,
  }))
})

bookUnit.get('/findBookShelf', ({ parent }): ShelfEdition[] => {
  // An id on the shelf that is no longer in the catalogue is dropped, because flatMap adds nothing
  // for an empty array.
  const shelf = parent.shelf.flatMap((id) => bookById(id) ?? [])
  // Editions follow the order in which they first appear on the shelf, and so do the books within
  // each. A shelf with A1, B1, A2 gives A with A1 and A2, then B with B1.
  return withoutRepeats(shelf.map(editionOf), ({ id }) => id).map((edition) => ({
    ...edition,
    bookVOList: shelf.filter(({ editionId }) => editionId === edition.editionId).map((book) => bookRecord(parent, book)),
  }))
})

bookUnit.delete('/deleteBookShelf/:id', ({ parent, id }) => {
  // Only the shelf changes. If the book is the current one, it stays current. An id that is not on
  // the shelf has no effect.
  parent.shelf = parent.shelf.filter((bookId) => bookId !== Number(id))
})

bookUnit.get('/selectUnitStatus', ({ parent, query }): UnitStatus[] => {
  const book = bookOf(query.bookId)
  return book.units.map(({ id, name }) => ({ unitId: id, unitName: name, status: testsPassed(parent, book.id, id) }))
})

/** Makes the book the parent's current one, and puts it first on the shelf. */
function chooseBook(parent: Parent, { id }: Book) {
  parent.bookId = id
  // The old entry is removed before the new one leads the list, so a book is never there twice:
  // choosing 7 on the shelf 3, 7, 5 gives 7, 3, 5.
  parent.shelf = [id, ...parent.shelf.filter((other) => other !== id)]
}

bookUnit.get('/updateBookStudyNow', ({ parent, query }) => chooseBook(parent, bookOf(query.bookId)))

bookUnit.post<{ bookId: unknown; wordGroupId: unknown }>('/updateUnitStudyNow', ({ parent, body }) => {
  const group = groupOf(body.wordGroupId)
  // This check comes before any change, so a level from another book leaves progress and current
  // book as they were.
  if (group.bookId !== Number(body.bookId)) throw new Refusal('这个关卡不在当前教材中')
  // The current level is kept for each book separately, so beginning a level here does not move
  // the others.
  progressIn(parent, group.bookId).groupId = group.id
  // The app proposes a book to children who have not chosen one. Beginning a level of that book chooses it.
  if (!parent.bookId) chooseBook(parent, bookOf(group.bookId))
})

bookUnit.post<{ bookId: unknown; unitSyncId: unknown }>('/updateUnitStudySyncNow', ({ parent, body }) =>
  openSentenceLevel(parent, sentenceTextOf(body.bookId, body.unitSyncId)),
)
