/*
 * Serves the word test of a unit and the printable word list. Each handler turns the query or body
 * into a unit, a book or a record id and leaves the work to the rules modules. Handed-in answers
 * are stored for the parent, and the list and detail endpoints read them back.
 */
import type { UnitTestSubmit } from '@/api/unitTest'
import type { BookWordNumbers, UnitName, WordListColumns } from '@/api/wordGroupRecord'
import { EndpointGroup, paged } from '../endpointGroup'
import { bookOf, countWords } from '../rules/progress'
import { handInTest, recordsOf, reportOf, statusOf, testedWords, testTypeOf } from '../rules/unit-tests/tests'
import { unitIn } from '../rules/unit-tests/units'
import { MAX_PRINTED_WORDS, printWordList, wordListOf } from '../rules/unit-tests/wordList'

export const unitTest = new EndpointGroup('/wordGroupRecord')

unitTest.get('/unitWordTest', ({ query }) => ({ wordTestVOList: testedWords(unitIn(query)) }))

unitTest.postOnce<UnitTestSubmit>('/unitWordSubmit', ({ parent, body }) =>
  handInTest(parent, unitIn(body), { testType: testTypeOf(body.testType), useTime: body.useTime, answers: body.unitWordTestLogDTOList }),
)

unitTest.get('/unitWordTesDetail', ({ parent, query }) => reportOf(parent, query.unitWordTesId))
unitTest.get('/selectTestTypeStatus', ({ parent, query }) => statusOf(parent, unitIn(query)))
unitTest.get('/unitWordTestList', ({ parent, query }) => paged(recordsOf(parent, query.bookId), query))

// Renames `id` and `name` to the field names that the app expects, in the order of the book's
// units.
unitTest.get('/selectUnitByList', ({ query }): UnitName[] =>
  bookOf(query.bookId).units.map(({ id, name }) => ({ unitId: id, unitName: name })),
)

// `wordNum` is counted from the book, while `num` is a constant limit that is the same for every
// book.
unitTest.get('/selectWordNumByBookId', ({ query }): BookWordNumbers => ({
  wordNum: countWords(bookOf(query.bookId)),
  num: MAX_PRINTED_WORDS,
}))

unitTest.get('/selectByBookIdUnitId', ({ query }) => paged(wordListOf(query), query))
unitTest.post<WordListColumns>('/exportWordPdf', ({ body }) => printWordList(body))
