import type { Visitor, Visits } from '../visit'

const LEVEL = { bookId: 4101, unitId: 4101001, groupId: 410100101 }

/** The map leaves a level's words in storage for the pages that it opens. */
async function withLevel({ app, ask }: Visitor) {
  await app.store({ wordrecall: await ask(`/wordGroupRecord/wordUp?groupId=${LEVEL.groupId}`) })
  return { ...LEVEL, level: '1-1' }
}

export const visits: Visits = {
  'pkg-study/analysis/index': withLevel,
  'pkg-study/wordrecall/index': withLevel,
  'pkg-study/xiaoxiaole/xiaoxiaole': withLevel,
  'pkg-study/xiaoxiaole/lianliankan': withLevel,
  'pkg-study/soundxiaoxiaole/xiaoxiaole': withLevel,
  'pkg-study/soundxiaoxiaole/lianliankan': withLevel,
  'pkg-study/analysis-complete/index': async ({ ask }) => ({
    result: await ask<number>('/wordGroupRecord/wordReadSubmit', { ...LEVEL, useTime: 200, wordGroupCode: '1-1' }),
  }),
}
