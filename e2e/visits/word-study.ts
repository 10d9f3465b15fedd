/*
 * Prepares the pages that practise the words of one fixed level. Most visits share `storeLevel`,
 * which must fill the app's storage before the page opens; the last one submits a finished run
 * instead and passes on the result.
 */
import type { Visitor, Visits } from '../visit'

const LEVEL = { bookId: 4101, unitId: 4101001, groupId: 410100101 }

/** Stores the words of a level, as the level map does before it opens these pages. */
async function storeLevel({ app, ask }: Visitor) {
  // The key is the same for all games.
  await app.store({ wordrecall: await ask(`/wordGroupRecord/wordUp?groupId=${LEVEL.groupId}`) })
  return { ...LEVEL, level: '1-1' }
}

export const visits: Visits = {
  'pkg-study/analysis/index': storeLevel,
  'pkg-study/wordrecall/index': storeLevel,
  'pkg-study/xiaoxiaole/xiaoxiaole': storeLevel,
  'pkg-study/xiaoxiaole/lianliankan': storeLevel,
  'pkg-study/soundxiaoxiaole/xiaoxiaole': storeLevel,
  'pkg-study/soundxiaoxiaole/lianliankan': storeLevel,
  'pkg-study/analysis-complete/index': async ({ ask }) => ({
    result: await ask<number>('/wordGroupRecord/wordReadSubmit', { ...LEVEL, useTime: 200, wordGroupCode: '1-1' }),
  }),
}
