/*
 * Both flashcard pages show one category, and the study page also needs its first words in the
 * phone's storage.
 */
import type { Paged } from '../../src/api/records'
import type { Visits } from '../visit'

const FRUIT = 12

export const visits: Visits = {
  'pkg-extra/word-flashcards/detail': () => ({ id: FRUIT, name: '水果' }),
  'pkg-extra/word-flashcards/study': async ({ app, ask }) => {
    // The page of the category stores its words for this page.
    const { list, total } = await ask<Paged<unknown>>(
      `/parent/dictionaryWord/getDictionaryWordByCategoryId?id=${FRUIT}&pageNum=1&pageSize=20`,
    )
    // `pageNum` is 2 because page 1 is already in `list`.
    await app.store({ WORD_FLASHCARD_STUDY: JSON.stringify({ list, total, categoryId: FRUIT, pageNum: 2 }) })
    return { id: FRUIT, index: 0 }
  },
}
