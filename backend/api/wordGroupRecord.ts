/*
 * Serves the levels of a book and records what a parent does in them: reading, dictation and
 * games. Handlers that pay coins first ask the ledger whether the same item was already done, then
 * pay, and record it last. Counts from the request are brought into range before they reach the
 * rules. The remaining endpoints read progress, mistakes and totals.
 */
import type { StudySubmit, StudyTodayQuery, UnitName, UserPoster } from '@/api/wordGroupRecord'
import { groupsOf } from '../content'
import { EndpointGroup, paged } from '../endpointGroup'
import { Refusal } from '../refusal'
import { earnCoins, findDone, markDone, minutesOf, nameAndAvatarOf, studyDays, studyOn, totalOf } from '../rules/ledger'
import { clearMistakes, mistakesOf, unitNotebook } from '../rules/mistakes'
import { bookOf, groupOf, groupProgress, levelOf, positionIn } from '../rules/progress'
import { DICTATION, finishDictation, finishLevel } from '../rules/study'
import { reportTask } from '../rules/tasks'
import { sessionOf } from '../rules/lesson'

const LEVELS_PER_PAGE = 7
const MAX_GAME_COINS = 6
const PRONUNCIATION_GAME = 5
const MATCH_GAME = 6

export const wordGroupRecord = new EndpointGroup('/wordGroupRecord')

wordGroupRecord.get('/findBookUnitWordGroup', ({ parent, query }) =>
  paged(
    groupsOf(bookOf(query.bookId)).map((group) => levelOf(parent, group)),
    query,
  ),
)

// Here `pageNum` stands for the number of levels on a page, not for the index of a page; missing,
// 0 or not a number, it becomes 7.
wordGroupRecord.get('/selectNowGroup', ({ parent, query }) =>
  positionIn(parent, bookOf(query.bookId), Number(query.pageNum) || LEVELS_PER_PAGE),
)

wordGroupRecord.get('/wordUp', ({ parent, query }) => {
  const group = groupOf(query.groupId)
  return sessionOf(group, groupProgress(parent, group).isFinish)
})

// The time is rounded and never negative: '12.6' gives 13, while -5 or text that is not a number
// gives 0.
wordGroupRecord.postOnce<{ groupId: unknown; useTime: number }>('/wordReadSubmit', ({ parent, body }) =>
  finishLevel(parent, groupOf(body.groupId), Math.max(Math.round(Number(body.useTime)) || 0, 0)),
)

wordGroupRecord.post<StudyTodayQuery>('/findStudyToday', ({ parent, body }) =>
  findDone(parent, { businessId: Number(body.businessId), source: body.source, type: body.type }),
)

/** Returns the coins for the right answers that the app reports, at most `max`. */
const coinsFor = ({ trueNUm }: StudySubmit, max: number) => Math.min(Math.max(Math.floor(Number(trueNUm)) || 0, 0), max)

/** A dictation earns coins once a day for each level. This is checked first, as `finishDictation` records that it was done today. */
wordGroupRecord.postOnce<StudySubmit>('/wordUpSubmit', ({ parent, body }) => {
  const group = groupOf(body.groupId)
  const isPaid = findDone(parent, { businessId: group.id, ...DICTATION }).length > 0
  // The words of the level are the upper limit: 12 reported right answers in a level of 10 words
  // earn 10 coins.
  if (!isPaid) earnCoins(parent, coinsFor(body, group.words.length), '单词听写')
  // Stars stay between 1 and 3: 2.9 becomes 2, 7 becomes 3, and 0 or a missing value becomes 1.
  finishDictation(parent, group, { star: Math.min(Math.max(Math.floor(Number(body.star)) || 1, 1), 3), seconds: body.useTime })
  reportTask(parent, 'WORD_STUDY')
})

/** The pronunciation game earns coins once a day for each level, the matching game every time. Neither counts as study time. */
wordGroupRecord.postOnce<StudySubmit>('/gameSubmit', ({ parent, body }) => {
  const group = groupOf(body.groupId)
  if (body.source !== PRONUNCIATION_GAME && body.source !== MATCH_GAME) throw new Refusal('没有这个游戏')
  // The same item is looked up and recorded, so both must use the same fields, or a paid game
  // would not be found again.
  const item = { bookId: group.bookId, businessId: group.id, source: body.source }
  const isPaid = body.source === PRONUNCIATION_GAME && findDone(parent, item).length > 0
  if (!isPaid) earnCoins(parent, coinsFor(body, MAX_GAME_COINS), body.source === MATCH_GAME ? '单词消消乐' : '语音消消乐')
  markDone(parent, item)
})

wordGroupRecord.get('/selectUnitTestStatusByUpUnitId', ({ query }): UnitName | null => {
  const { units } = bookOf(query.bookId)
  // The first unit has index 0, which leads to -1, and an unknown unit leads to -2. Neither is an
  // element, so the reply is null.
  const earlier = units[units.findIndex(({ id }) => id === Number(query.unitId)) - 1]
  return earlier ? { unitId: earlier.id, unitName: earlier.name } : null
})

wordGroupRecord.get('/findUserPoster', ({ parent }): UserPoster => ({
  ...nameAndAvatarOf(parent),
  wordToday: studyOn(parent).newWords,
  studyDay: studyDays(parent).length,
  studyTimes: minutesOf({ seconds: totalOf(parent, 'seconds') }),
}))

wordGroupRecord.get('/getUserUnitWordMistake', ({ parent, query }) => mistakesOf(parent, unitNotebook(query.unitId), query))

wordGroupRecord.postOnce<{ wordIds: unknown; unitId: unknown }>('/clearUnitTestWordMistake', ({ parent, body }) =>
  clearMistakes(parent, unitNotebook(body.unitId), body.wordIds),
)
