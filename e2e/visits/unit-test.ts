/*
 * Opens the test and the word list with fixed ids. The report needs a real record, so its visit
 * asks for the current book, then for that book's tests, and takes the first of type 2.
 */
import type { CurrentBook } from '../../src/api/bookUnit'
import type { Paged } from '../../src/api/records'
import type { UnitTestRecord } from '../../src/api/unitTest'
import type { Visits } from '../visit'

export const visits: Visits = {
  'unit-test/test': () => ({ type: 3, bookId: 4101, unitId: 4101001 }),
  'unit-test/word-list': () => ({ bookId: 4101 }),
  'unit-test/report': async ({ ask }) => {
    const { bookId } = await ask<CurrentBook>('/bookUnit/selectBookStudy')
    const { list } = await ask<Paged<UnitTestRecord>>(`/wordGroupRecord/unitWordTestList?bookId=${bookId}`)
    return { result: list.find(({ testType }) => testType === 2)!.id }
  },
}
